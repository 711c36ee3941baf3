import type { Done, Timed } from './outcome.ts';
import { operation } from './table.ts';

export interface BashExecuteParams {
  command: string;
  description?: string;
  run_in_background?: boolean;
  /** Milliseconds; 120000 when absent, at most 1800000, none at 0 or less. */
  timeout?: number;
  cwd?: string;
  env?: Record<string, string>;
  /** The chat of the agent that asks for it. */
  chat_id?: number;
  /** Under this the shell keeps the answer, as the page may be gone before it comes. */
  tool_call_id?: string;
}
export interface BashExecuteResult extends Timed {
  success: boolean;
  stdout: string;
  stderr: string;
  exit_code?: number;
  current_directory: string;
  error?: string;
  bash_id?: string;
  message?: string;
}
export interface BashOutputParams {
  bash_id: string;
  filter_str?: string;
}
export interface BashOutputResult extends Timed {
  success: boolean;
  stdout: string;
  stderr: string;
  status: 'running' | 'completed' | 'failed' | 'killed';
  exit_code?: number;
  error?: string;
}
export interface KillShellParams {
  shell_id: string;
}
export interface KillShellResult extends Timed {
  success: boolean;
  message: string;
  error?: string;
}

export const bashBridge = {
  execute: operation<(params: BashExecuteParams) => BashExecuteResult>('bash:execute'),
  getOutput: operation<(params: BashOutputParams) => BashOutputResult>('bash:get-output'),
  killShell: operation<(params: KillShellParams) => KillShellResult>('bash:kill-shell'),
  /** Ends the commands that the agent of a chat waits for. */
  stopChat: operation<(chatId: number) => Done>('bash:stop-chat'),
  /** Ends the commands of all chats, also those in the background. */
  stopAll: operation<() => Done>('bash:stop-all'),
};
