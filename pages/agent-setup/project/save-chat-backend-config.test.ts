import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { initChatMessageHistory } from '#pages/chat/history/open-chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { saveChatBackendConfig } from './save-chat-backend-config.ts';

const project = { organization_id: 'o', project_id: 'p' };
let service: Service;
let chatId: number;
const shown = () => appStore.getState().history.chatHistoryMap[chatId]?.backend_config;
const stored = () => service.cloud.chats.find(chatId)?.backend_config;

beforeEach(async () => {
  ({ service } = await openSessionPage());
  const backend_config = { sensitive_param: { OLD: '1', KEPT: '2' }, supabase_config: project };
  chatId = service.addChat({ backend_config }).chat_id;
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true }));
});
afterEach(() => service.close());

test('changes of a chat keep what they do not name, also those made at the same time', async () => {
  const saved = await Promise.all([
    saveChatBackendConfig(chatId, { sensitive_param: { OLD: undefined, NEW: '1' } }),
    saveChatBackendConfig(chatId, { supabase_config: {} }),
    saveChatBackendConfig(chatId, { sensitive_param: { OTHER: '3' } }),
  ]);
  expect(saved).toEqual([true, true, true]);
  const expected = { sensitive_param: { KEPT: '2', NEW: '1', OTHER: '3' }, supabase_config: {} };
  expect(stored()).toEqual(expected);
  expect(shown()).toEqual(expected);
});

test('a refused change is told, and leaves the page as it was', async () => {
  const error = vi.spyOn(toast, 'error').mockImplementation(() => {});
  service.plan({ path: 'update_chat_backend_config', trouble: { status_code: 7, status_msg: 'No' } });
  expect(await saveChatBackendConfig(chatId, { sensitive_param: { NEW: '1' } })).toBe(false);
  expect(error).toHaveBeenCalledWith('No');
  expect(shown()).toEqual(stored());
});
