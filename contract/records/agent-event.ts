import type { TransferFileMeta } from '../bridge/file.ts';
import type { ChatStatus, ContextStatus, ModerationStatus, StopBizType, StorageStatus } from './chat.ts';
import type { ChatMessage, ChatMessageChunk } from './message.ts';
import type { ToolCall } from './tool-call.ts';

export const AgentEventType = {
  AgentStatus: 1,
  AgentMessage: 2,
  AgentError: 3,
  AgentNotify: 4,
  AgentMessageChunk: 5,
} as const;
export type AgentEventType = (typeof AgentEventType)[keyof typeof AgentEventType];

export const AgentNotifyType = {
  WebsitePublish: 1,
  PPTExport: 2,
  DeleteChunkMessage: 3,
  StorageStatus: 4,
  DeployWebsite: 5,
  ContextStatus: 6,
  DataHotUpdate: 7,
  DesktopExection: 8,
  FileUpload: 9,
  FileDownload: 10,
  Deploy: 11,
  RequestFileZipDownload: 12,
} as const;
export type AgentNotifyType = (typeof AgentNotifyType)[keyof typeof AgentNotifyType];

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
