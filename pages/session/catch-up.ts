import { appStore } from '#pages/core/store/app-store.ts';
import { initChatMessageHistory } from './open-chat.ts';
import { resumeToolCalls } from './local-tool-calls.ts';

let wasOpenBefore = false;

/** After every opening of the push channel: asks for what the chat on screen has missed. */
export async function catchUp(): Promise<void> {
  const isReconnect = wasOpenBefore;
  wasOpenBefore = true;

  const { currentChatId } = appStore.getState().history;
  const addressed = Number(new URLSearchParams(location.search).get('id'));
  const chatId = addressed || currentChatId;
  // A chat whose first message is still on its way has nothing at the service.
  if (!chatId || !(chatId > 0)) return;

  // A chat that is open already stays as the user has arranged it.
  const isReload = chatId === currentChatId;
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true, refetch: true, isReload }));
  // Of a chat that was only just opened, another machine may be running the calls.
  if (isReconnect && isReload) resumeToolCalls(chatId);
}
