/** A secret that the agent may use at run time, by its name. */
export interface Variable {
  readonly key: string;
  readonly value: string;
}

export const SensitiveParamsModalMode = { Add: 'add', Edit: 'edit', Delete: 'delete' } as const;
export type SensitiveParamsModalMode = (typeof SensitiveParamsModalMode)[keyof typeof SensitiveParamsModalMode];

/** With this its owner opens `SensitiveParamsModal`. */
export interface SensitiveParamsRequest {
  readonly type: SensitiveParamsModalMode;
  readonly open: boolean;
  /** The variable to edit or to delete. */
  readonly info?: Variable;
}
