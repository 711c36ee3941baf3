import type { BackendConfig } from '#contract/records/chat.ts';
import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { done } from '#pages/core/api/done.ts';
import { chatApi, chatBackendConfigApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';

const FAILURE = 'failed_to_update_chat_backend_config';

export interface BackendConfigChanges {
  /** Variables by name. One without a value goes; those that are not named stay. */
  readonly sensitive_param?: Readonly<Record<string, string | undefined>>;
  /** An empty record disconnects the database. */
  readonly supabase_config?: SupabaseConfigEntry | Readonly<Record<string, never>>;
}

/** One after the other, so that none goes on with what another is about to replace. */
const inTurn = <Result>(chatId: number, work: () => Promise<Result>) =>
  navigator.locks.request(`chat-backend-config/${chatId}`, work);

/**
 * Changes what the agent of a chat may use. The service takes the record whole and other pages change it too, so the
 * changes are laid over what is stored. Answers whether they are saved; if not, the user has been told why.
 */
export function saveChatBackendConfig(chatId: number, changes: BackendConfigChanges): Promise<boolean> {
  return inTurn(chatId, async () => {
    const stored = await done(chatApi.getChatDetail({ chat_id: chatId, size: 1, desc: true }), FAILURE);
    if (!stored) return false;
    const request = { chat_id: chatId, backend_config: changeBackendConfig(stored.chat?.backend_config, changes) };
    if (!(await done(chatBackendConfigApi.updateChatBackendConfig(request), FAILURE))) return false;
    appStore.dispatch(historyActions.updateChatBackendConfig(request));
    return true;
  });
}

/** Shows what other pages have changed. Without an answer the page goes on with what it knows. */
export function refreshChatBackendConfig(chatId: number): Promise<void> {
  return inTurn(chatId, async () => {
    const request = { chat_id: chatId, size: 1, desc: true };
    const { chat } = await chatApi.getChatDetail(request, { showToast: false }).catch(() => ({ chat: undefined }));
    const { backend_config } = chat ?? {};
    if (chat) appStore.dispatch(historyActions.updateChatBackendConfig({ chat_id: chatId, backend_config }));
  });
}

export function changeBackendConfig(before: BackendConfig = {}, changes: BackendConfigChanges): BackendConfig {
  const variables = Object.entries({ ...before.sensitive_param, ...changes.sensitive_param });
  return {
    ...before,
    sensitive_param: Object.fromEntries(variables.filter((entry): entry is [string, string] => entry[1] !== undefined)),
    supabase_config: { ...(changes.supabase_config ?? before.supabase_config) },
  };
}
