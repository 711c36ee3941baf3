import type { FileEventReport } from '#contract/records/agent-event.ts';
import type {
  BackendConfig,
  ChatWebsite,
  FamilySession,
  ModelOption,
  SendMessageRequest,
  ServiceChat,
  AgentRole,
  ChatType,
  WorkspaceStorageMode,
} from '#contract/records/chat.ts';
import type { ChatSearchItem } from '#contract/records/chat-search.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import type { ToolResultReport } from '#contract/records/tool-call.ts';
import { agentOperation } from './agent-operation.ts';
import { askForFile } from './ask-for-file.ts';
import type { RequestOptions } from './send-request.ts';

type OneChat = { chat_id: number };

const sendMsg = agentOperation<SendMessageRequest, { chat_id: number; msg_id: number; workspace_dir: string }>(
  'chat/send_msg',
);

export const PptExportType = { PPTX: 2, PDF: 3 } as const;
export type PptExportType = (typeof PptExportType)[keyof typeof PptExportType];

export interface ChatDetail {
  chat: ServiceChat;
  messages: ChatMessage[];
  next_cursor: string;
  family_chats: FamilySession[];
  chat_websites: Record<string, ChatWebsite>;
}

/** Chats, their messages, and the results of work on this machine. */
export const chatApi = {
  /** The way in which the agent runs is the service's choice. */
  sendMsg: ({ run_mode: _runMode, ...request }: SendMessageRequest, options?: RequestOptions) =>
    sendMsg(request, options),
  listChat: agentOperation<
    { page_size: number; next_page_index_id?: string; workspace_storage_mode?: WorkspaceStorageMode },
    { chats: ServiceChat[]; next_page_index_id: string; brief_messages: ChatMessage[][] }
  >('chat/list_chat'),
  /** A `size` of 0 asks for the family only. */
  getChatDetail: agentOperation<OneChat & { size?: number; cursor?: string; desc?: boolean }, ChatDetail>(
    'chat/get_chat_detail',
    { takesUid: true },
  ),
  shareChat: agentOperation<OneChat, { share_chat_id: string }>('chat/share_chat'),
  listModels: agentOperation<
    { agent_scene: { agent_role: AgentRole; chat_type?: ChatType } },
    { models: ModelOption[] }
  >('model/list'),
  stopRunAgent: agentOperation<OneChat & { stopped_by_browser_takeover?: boolean }>('chat/stop_run_agent'),
  continueRunAgent: agentOperation<OneChat>('chat/continue_run_agent'),
  /** The user takes the agent's browser over. */
  stopAgentBrowserUse: agentOperation<OneChat>('chat/stop_agent_browser_use'),
  /** The user hands the browser back. */
  continueAgentBrowserUse: agentOperation<OneChat>('chat/continue_agent_browser_use'),
  fileCheck: agentOperation<
    { files: { file_name: string; file_url?: string }[]; chat_type: ChatType },
    { pass: boolean }
  >('chat/file_check'),
  revertChat: agentOperation<OneChat & { revert_msg_id: number }>('chat/revert'),
  deleteChat: agentOperation<OneChat>('chat/delete_chat'),
  /** The file's bytes; a failure's response holds the service's answer as bytes, too. */
  getWorkspaceFile: async (request: OneChat & { file_path: string }): Promise<Blob> => {
    const { content, contentType } = await askForFile('/trelvo/api/v1/chat/get_workspace_file', request);
    return new Blob([content], { type: contentType });
  },
  listWorkspaceFiles: agentOperation<OneChat, { files: { file_path: string; [field: string]: unknown }[] }>(
    'chat/list_workspace_files',
  ),
  exportPpt: agentOperation<OneChat & { website_id: number; file_type: PptExportType }>('chat/export_ppt'),
  continueChatWithAgent: agentOperation<{ origin_chat_id: number }, OneChat>('chat/continue_chat_with_agent'),
  newSession: agentOperation<
    { parent_chat_id: number; chat_type: ChatType; selected_mcp_tools?: string[] },
    { chat: ServiceChat }
  >('chat/new_session'),
  /** Keeps which session of a family is selected and which are shown. */
  saveFamily: agentOperation<{ parent_chat_id: number; family_chats: FamilySession[] }>('chat/family_chat_state'),
  searchChatByName: agentOperation<
    { keyword?: string; page_size: number; next_cursor?: string },
    { search_list: ChatSearchItem[]; default_list: ChatSearchItem[]; has_more: boolean; next_page_index_id: string }
  >('chat/search_chat_by_name'),
  renameChat: agentOperation<OneChat & { name: string }>('chat/rename_chat'),
  mgetUnreadSession: agentOperation<{ chat_ids: number[] }, { unread_session_list: Record<number, FamilySession[]> }>(
    'chat/mget_unread_session',
  ),
  clearUnreadSession: agentOperation<OneChat>('chat/clear_unread_session'),
  getInstructionsText: agentOperation<{ instructions_id: string }, { instructions_text: string }>(
    'chat/get_instructions_text',
  ),
  countTokens: agentOperation<{ text: string }, { token_count: number }>('chat/count_tokens'),
  reportToolResult: agentOperation<ToolResultReport>('chat/report_tool_result'),
  reportFileUpload: agentOperation<FileEventReport>('chat/desktop/report_file_upload'),
  reportFileDownload: agentOperation<FileEventReport>('chat/desktop/report_file_download'),
};

/** What a chat's agent may use at run time: variables, secrets and a database project. */
export const chatBackendConfigApi = {
  updateChatBackendConfig: agentOperation<OneChat & { backend_config: BackendConfig }>(
    'chat/update_chat_backend_config',
  ),
  /** Which of the database projects chats use. */
  getSupabaseConfig: agentOperation<{ project_ids: string[] }, { used: Record<string, boolean> }>(
    'chat/get_supabase_config',
  ),
};
