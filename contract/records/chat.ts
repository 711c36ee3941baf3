import type { ExpertUsageMode } from './expert-codes.ts';
import type { MessageAttachment } from './message.ts';
import type { SubAgentType } from './sub-agent-codes.ts';
import type { SupabaseConfigEntry } from './user.ts';
import type { DomainConnectStatus, DomainProvider, WebsiteEnv, WebsiteType } from './website-codes.ts';

export const ChatStatus = {
  Generating: 1,
  Finished: 2,
  WaitInput: 3,
  Error: 4,
  WaitBrowserTakeover: 5,
  WaitSupabaseAuth: 7,
  StoppedByBrowserTakeover: 8,
  Paused: 9,
} as const;
export type ChatStatus = (typeof ChatStatus)[keyof typeof ChatStatus];

/** The desktop pages always work with AgentLab. */
export const ChatType = {
  Agent: 0,
  Chat: 1,
  AgentLab: 2,
} as const;
export type ChatType = (typeof ChatType)[keyof typeof ChatType];

export const ChatLanguage = {
  Chinese: 1,
  English: 2,
} as const;
export type ChatLanguage = (typeof ChatLanguage)[keyof typeof ChatLanguage];

export const ModelType = {
  Auto: 0,
  Standard: 400,
  Fast: 401,
  Deep: 402,
} as const;
export type ModelType = (typeof ModelType)[keyof typeof ModelType];

export const AgentRole = {
  MainAgent: 1,
  SubAgent: 2,
} as const;
export type AgentRole = (typeof AgentRole)[keyof typeof AgentRole];

/** Why a chat waits for the user. */
export const StopBizType = {
  HumanInput: 0,
  GetApiKey: 1,
  SupabaseAuth: 2,
  GetSensitiveParams: 3,
  BrowserAgentSensitiveScene: 4,
} as const;
export type StopBizType = (typeof StopBizType)[keyof typeof StopBizType];

export const ModerationStatus = {
  Pass: 0,
  Block: 1,
  FirstBlock: 2,
} as const;
export type ModerationStatus = (typeof ModerationStatus)[keyof typeof ModerationStatus];

/** WARNING warns, BLOCKED stops sending. */
export const ContextStatus = {
  NORMAL: 0,
  WARNING: 1,
  BLOCKED: 2,
} as const;
export type ContextStatus = (typeof ContextStatus)[keyof typeof ContextStatus];

/** Critical warns, Full stops sending. */
export const StorageStatus = {
  Available: 1,
  Critical: 2,
  Full: 3,
} as const;
export type StorageStatus = (typeof StorageStatus)[keyof typeof StorageStatus];

export const StorageType = {
  Default: 0,
  Nas: 1,
} as const;
export type StorageType = (typeof StorageType)[keyof typeof StorageType];

export const WorkspaceStorageMode = {
  Web: 0,
  Desktop: 1,
} as const;
export type WorkspaceStorageMode = (typeof WorkspaceStorageMode)[keyof typeof WorkspaceStorageMode];

/** One session of a family of chats, shown as a tab. */
export interface FamilySession {
  chat_id: number;
  chat_status: ChatStatus;
  chat_title: string;
  create_timestamp?: number;
  parent_chat_id?: number;
  shown?: boolean;
  selected?: boolean;
}

export interface ConnectedDomain {
  domain: string;
  type?: DomainProvider;
  status?: DomainConnectStatus;
}

/** A website or slide deck made in a chat. */
export interface ChatWebsite {
  website_id: number;
  website_type?: WebsiteType;
  msg_id?: number;
  mode?: WebsiteEnv;
  connect_domains?: ConnectedDomain[];
  create_timestamp?: number;
  dist_path?: string;
  /** JSON text. */
  extra_params?: string;
  preview_website_id?: number;
  /** "webPPT" for slide decks. */
  project_type?: string;
  remove_watermark?: boolean;
  front_page_screenshot_url?: string;
  [field: string]: unknown;
}

export interface ModelOption {
  model_type: ModelType;
  display_name: string;
}

export interface SelectedSubAgent {
  id: number;
  name: string;
  type: SubAgentType;
  description?: string;
}

export interface BackendConfig {
  sensitive_param?: Record<string, string>;
  /** Empty when the chat has no database. */
  supabase_config?: Partial<SupabaseConfigEntry>;
  [field: string]: unknown;
}

/** One chat as the service lists and details it. */
export interface ServiceChat {
  chat_id: number;
  chat_title?: string;
  chat_status?: ChatStatus;
  /** Seconds or milliseconds, as the service sends it. */
  chat_status_end_timestamp?: number;
  chat_type?: ChatType;
  chat_language?: ChatLanguage;
  create_timestamp?: number;
  parent_chat_id?: number;
  family_chats?: FamilySession[];
  is_cron_chat?: boolean;
  chat_websites?: Record<string, ChatWebsite>;
  moderation_status?: ModerationStatus;
  stop_biz_type?: StopBizType;
  storage_status?: StorageStatus;
  storage_type?: StorageType;
  context_status?: ContextStatus;
  backend_config?: BackendConfig;
  /** Stands for the text, which is asked for when it is shown. */
  instructions_id?: string;
  instructions_text?: string;
  sub_agents?: SelectedSubAgent[];
  /** Names of the connectors chosen for the chat. */
  selected_mcps?: string[];
  model_option?: ModelOption;
  expert_ids?: number[];
  expert_usage_mode?: ExpertUsageMode;
  workspace_dir?: string;
  agent_pod_ip?: string;
}

/** The body of a sent message. */
export interface SendMessageRequest {
  text: string;
  /** Absent, as is the chat's type, when a message is sent anew with another text. */
  msg_type?: number;
  chat_type?: ChatType;
  chat_id?: number;
  attachments?: MessageAttachment[];
  selected_mcp_tools?: string[];
  website_selection?: string;
  backend_config?: BackendConfig;
  sub_agent_ids?: number[];
  instructions_text?: string;
  model_option?: ModelOption;
  expert_ids?: number[];
  expert_usage_mode?: ExpertUsageMode;
  workspace_storage_mode?: WorkspaceStorageMode;
  workspace_dir?: string;
  /** True when `workspace_dir` is the default folder: the service appends the chat's id. */
  workspace_dir_should_append_chat_id?: boolean;
  parent_chat_id?: number;
  /** The message that this one replaces, with all that came after it. */
  revert_msg_id?: number;
  [field: string]: unknown;
}
