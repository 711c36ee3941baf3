export const ToolCallStatus = {
  Start: 1,
  Finished: 2,
  Failed: 3,
} as const;
export type ToolCallStatus = (typeof ToolCallStatus)[keyof typeof ToolCallStatus];

/** One tool call of the agent, as pushed and as kept in messages. */
export interface ToolCall {
  tool_call_id: string;
  tool_call_name: string;
  tool_type?: number;
  /** JSON text; in messages loaded from the history it may already be a record. */
  tool_call_args?: string | Record<string, unknown>;
  tool_call_status?: ToolCallStatus;
  tool_call_result_data?: string | Record<string, unknown>;
  start_at?: number;
  [field: string]: unknown;
}

/** What the client reports for one call. */
export interface ToolResult {
  message: string;
  is_error: boolean;
  non_fatal_error: boolean;
}

export interface ToolResultReport {
  /** The one place where a chat id travels as text. */
  chat_id: string;
  tool_call_id: string;
  tool_result: ToolResult;
  /** True while the user is being asked: the agent waits longer. */
  extend_waiting?: true;
}
