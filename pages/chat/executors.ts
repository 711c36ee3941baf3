import type { FileTransferEvent } from '#contract/records/agent-event.ts';
import type { ChatStatus } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';

type RunToolCall = (chatId: number, toolCall: ToolCall) => Promise<void>;
type RunFileEvent = (chatId: number, event: FileTransferEvent) => Promise<void>;

/** What higher floors do for the agent on this machine. Each reports its own results to the service. */
export interface Executors {
  /** Returns once the call is queued. */
  executeBrowserTool: RunToolCall;
  executeBashTool: RunToolCall;
  executeFileTool: RunToolCall;
  executeFileUpload: RunFileEvent;
  executeFileDownload: RunFileEvent;
  executeRequestFileZipDownload: RunFileEvent;
  executeDeployTool: RunFileEvent;
  /** Brings the agent's browser back to where a chat left it. */
  resumeSession: (chat: { chatId: number; chatStatus: ChatStatus; messages: ChatMessage[] }) => Promise<unknown>;
}

/** `app/` fills the places when the page starts. */
export const executors: Partial<Executors> = {};
