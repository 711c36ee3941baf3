import type { ToolCall } from './tool-call.ts';

export const MessageType = {
  User: 1,
  Agent: 2,
  File: 3,
  System: 4,
  UserStopAgent: 5,
  AgentRecover: 6,
  FileUserNotify: 7,
  Remix: 8,
  FileUserNotifySidebar: 9,
  AgentMessageChunk: 10,
  ContinueWithAgent: 11,
  UserSelection: 12,
} as const;
export type MessageType = (typeof MessageType)[keyof typeof MessageType];

export const AttachmentType = {
  Image: 1,
  Doc: 2,
} as const;
export type AttachmentType = (typeof AttachmentType)[keyof typeof AttachmentType];

export interface MessageAttachment {
  file: {
    file_name: string;
    /** Path in the service's storage; absent for a file that stays on this machine. */
    file_url?: string;
    is_final_report?: boolean;
    [field: string]: unknown;
  };
  desktop_path?: string;
  attachment_type?: AttachmentType;
}

/** A source that a message cites. */
export interface SearchItem {
  link?: string;
  title?: string;
  /** Name of the site. */
  source?: string;
  snippet?: string;
  image_url?: string;
  [field: string]: unknown;
}

/** What messages and chunks have in common. */
interface MessageBody {
  msg_id: number;
  parent_msg_id?: number;
  msg_content: string;
  /** Milliseconds; orders messages, and a newer chunk replaces an older one. */
  timestamp: number;
  extra_info?: {
    /** JSON text of the page element that the user picked. */
    website_selection?: string;
    /** By the number under which the text cites them, as in `search_results`. */
    search_items?: Readonly<Record<string, SearchItem>>;
    thinking_content?: string;
    thinking_duration_ms?: number;
    [field: string]: unknown;
  };
  search_results?: Record<string, SearchItem>;
  thinking_content?: string;
  thinking_duration_ms?: number;
}

export interface ChatMessage extends MessageBody {
  chat_id?: number;
  msg_type: MessageType;
  /** Page only: the text as the service sent it, without the reasoning. */
  msg_content_without_think?: string;
  attachments?: MessageAttachment[];
  tool_call?: ToolCall;
}

/** The streamed state of one agent message: the whole text so far. */
export interface ChatMessageChunk extends MessageBody {
  tool_calls?: ToolCall[];
  chunk_index?: number;
  finish?: boolean;
}
