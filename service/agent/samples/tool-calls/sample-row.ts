import type { ToolType } from '#contract/records/tool-type.ts';

/** One call as the agent makes it, for all names and types under which it comes with the same fields. */
export interface SampleRow {
  /** Tools that the service tells by name only, such as "bash" of "mcp_inner.trelvo.bash.v1". */
  readonly names?: readonly string[];
  readonly types?: readonly (keyof typeof ToolType)[];
  readonly args: object;
  readonly result: object | string;
  /** What whoever opens the step must find there: a text, or the name of a picture. */
  readonly shows: string;
}

/** Where pictures and pages of samples lie: the service's origin, or the playground's. */
export type SampleRows = (origin: string) => readonly SampleRow[];
