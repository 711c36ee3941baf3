import { ChatLanguage, ChatType, type SendMessageRequest, StorageStatus, StorageType } from '#contract/records/chat.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { isChineseText } from '../agent/language.ts';
import type { ChatStore, StoredChat } from './chat-store.ts';

/** The chat that a first message begins. */
export function startChat(chats: ChatStore, workspaceId: number, request: SendMessageRequest): StoredChat {
  const { workspace_dir: folder, workspace_dir_should_append_chat_id: ownFolder, parent_chat_id: parent } = request;
  const chat = chats.create({
    chat_type: request.chat_type,
    workspace_storage_mode: request.workspace_storage_mode,
    chat_language: isChineseText(request.text) ? ChatLanguage.Chinese : ChatLanguage.English,
    storage_type: StorageType.Nas,
    storage_status: StorageStatus.Available,
    parent_chat_id: parent ?? undefined,
    workspaceId,
    isListed: request.expert_usage_mode !== ExpertUsageMode.DraftUsing,
  });
  const { chat_id: chatId } = chat;
  // These agents have a machine of their own in the cloud.
  if (request.chat_type === ChatType.Agent) chats.update(chatId, { agent_pod_ip: `fd00::${chatId.toString(16)}` });
  if (folder) chats.update(chatId, { workspace_dir: ownFolder ? `${folder}/${chatId}` : folder });
  return chat;
}

/** What the user picked for a message stays picked when the chat is opened again. */
export function rememberChoices(chats: ChatStore, chat: StoredChat, request: SendMessageRequest): void {
  const { backend_config, instructions_text, model_option, expert_ids, expert_usage_mode } = request;
  const choices = { backend_config, instructions_text, model_option, expert_ids, expert_usage_mode };
  const given = Object.fromEntries(
    Object.entries(choices).filter(([, value]) => value !== undefined && value !== null),
  );
  chats.update(chat.chat_id, { ...given, selected_mcps: request.selected_mcp_tools ?? [] });
}
