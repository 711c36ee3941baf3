import { type ToolCall, ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { agentTasks } from './agent-tasks.ts';
import { browserSteps } from './browser-steps.ts';
import { deployAndDatabase } from './deploy-and-database.ts';
import { fileEdits } from './file-edits.ts';
import { fileTexts } from './file-texts.ts';
import { generatedMedia } from './generated-media.ts';
import type { SampleRow } from './sample-row.ts';
import { searchResults } from './search-results.ts';
import { slidesAndDesign } from './slides-and-design.ts';
import { terminal } from './terminal.ts';

/** A finished call of one tool, as the service sends it and as messages keep it. */
export interface ToolCallSample {
  /** The name or the type by which the client tells the tool: "bash", "ReadFile". */
  readonly tool: string;
  readonly call: ToolCall & { tool_call_args: string; tool_call_result_data: string };
  /** What whoever opens the step must find there: a text, or the name of a picture. */
  readonly shows: string;
}

const FAMILIES = {
  agentTasks,
  searchResults,
  browserSteps,
  fileTexts,
  fileEdits,
  terminal,
  generatedMedia,
  slidesAndDesign,
  deployAndDatabase,
};
export type SampleFamily = keyof typeof FAMILIES;
export const SAMPLE_FAMILIES = Object.keys(FAMILIES) as readonly SampleFamily[];

/** At least one sample for each tool whose steps have a view of their own; the origin is where their pictures lie. */
export function toolCallSamples(origin: string, families = SAMPLE_FAMILIES): readonly ToolCallSample[] {
  return families.flatMap((family) =>
    FAMILIES[family](origin).flatMap((row, place) => samplesOf(row, `${family}-${place}`)),
  );
}

function samplesOf({ names = [], types = [], args, result, shows }: SampleRow, id: string): ToolCallSample[] {
  const sample = (tool: string, type: ToolType, name: string): ToolCallSample => ({
    tool,
    shows,
    call: {
      tool_call_id: `${id}-${name}`,
      tool_call_name: name,
      tool_type: type,
      tool_call_args: JSON.stringify(args),
      tool_call_status: ToolCallStatus.Finished,
      tool_call_result_data: typeof result === 'string' ? result : JSON.stringify(result),
    },
  });
  return [
    ...names.map((name) => sample(name, ToolType.NameBasedToolType, `mcp_inner.trelvo.${name}.v1`)),
    ...types.map((type) => sample(type, ToolType[type], type.replace(/(?<=[a-z])(?=[A-Z])/g, '_').toLowerCase())),
  ];
}
