import type { TransferFileMeta } from '../bridge/file.ts';
import type {
  AgentEventType,
  AgentNotifyType,
  ChatStatus,
  ContextStatus,
  ModerationStatus,
  StopBizType,
  StorageStatus,
} from './codes.ts';
import type { ChatMessage, ChatMessageChunk } from './message.ts';
import type { ToolCall } from './tool-call.ts';

export interface AgentStatusInfo {
  status: ChatStatus;
  status_end_timestamp?: number;
  moderation_status?: ModerationStatus;
  stop_biz_type?: StopBizType;
}

/** Files that the service wants moved. */
export interface FileTransferEvent {
  event_id: string;
  files: TransferFileMeta[];
  /** Only with a request for archives: folders that they replace. */
  clear_dirs?: string[];
}

export interface AgentNotifyData {
  type: AgentNotifyType;
  tool_call?: ToolCall;
  /** JSON text of the result of an export, a deployment or a change of title. */
  message?: string;
  msg_ids?: number[];
  storage_status?: StorageStatus;
  context_status?: ContextStatus;
  event?: FileTransferEvent;
}

/** The JSON payload of a pushed frame. */
export interface AgentEvent {
  type: AgentEventType;
  chat_id?: number;
  chat_message?: ChatMessage;
  chat_message_chunk?: ChatMessageChunk;
  status_info?: AgentStatusInfo;
  agent_notify_data?: AgentNotifyData;
}

export interface FileEventReport {
  chat_id: number;
  event_id: string;
  files: TransferFileMeta[];
}
