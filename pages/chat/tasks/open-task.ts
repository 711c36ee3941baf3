import { useCallback } from 'react';
import { type NavigateFunction, useNavigate } from 'react-router';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { type ChatRecord, historyActions } from '../history/history-slice.ts';
import { openPage } from './open-page.ts';
import { rootOf } from './task-families.ts';

type Task = Pick<ChatRecord, 'chat_id'> & Partial<ChatRecord>;

/** Only the task that the user asked for last is opened. */
let latestPick = 0;

export function useOpenTask(): (task: Task) => Promise<void> {
  const navigate = useNavigate();
  return useCallback((task) => openTask(task, navigate), [navigate]);
}

/** Shows a task where it is open already, in a new tab while another one runs in this tab, or else here. */
async function openTask(task: Task, navigate: NavigateFunction): Promise<void> {
  if (task.chat_id === appStore.getState().history.currentChatId) return;
  latestPick += 1;
  const pick = latestPick;

  if (await showOpenTab(rootOf(task))) return;
  try {
    const chatId = task.is_cron_chat ? await newestRun(task.chat_id) : await selectedSession(task.chat_id);
    if (pick !== latestPick) return;
    await openPage(`/chat?id=${chatId}`, navigate);
    if (task.is_cron_chat) await clearUnreadRuns(task.chat_id);
  } catch (error) {
    // The API client has told the user.
    console.error('Error selecting chat:', error);
  }
}

async function showOpenTab(root: number): Promise<boolean> {
  try {
    const found = await tabAPI.findTabByParentChatId(root);
    if (!found.success || !found.tabId) return false;
    await tabAPI.activateTab(found.tabId);
    return true;
  } catch (error) {
    console.error('Error finding tab by parentChatId:', error);
    return false;
  }
}

async function selectedSession(chatId: number): Promise<number> {
  const { family_chats = [] } = await chatApi.getChatDetail({ chat_id: chatId, size: 0, desc: true });
  return family_chats.find(({ selected }) => selected)?.chat_id ?? chatId;
}

/** The newest run of a scheduled task, which becomes the selected one of its family. */
async function newestRun(chatId: number): Promise<number> {
  try {
    const { family_chats: runs = [] } = await chatApi.getChatDetail({ chat_id: chatId, size: 0, desc: true });
    const [newest] = runs.toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));
    if (!newest?.chat_id) return chatId;
    if (!newest.selected || !newest.shown) {
      const family_chats = runs.map((run) => ({ ...run, selected: run === newest, shown: run === newest }));
      void chatApi.saveFamily({ family_chats, parent_chat_id: chatId }, { showToast: false }).catch(() => {});
    }
    return newest.chat_id;
  } catch (error) {
    console.error('Failed to find the newest run:', error);
    return chatId;
  }
}

async function clearUnreadRuns(chatId: number): Promise<void> {
  if (!appStore.getState().history.chatHistoryUnRead[chatId]?.length) return;
  try {
    if (!isAccepted(await chatApi.clearUnreadSession({ chat_id: chatId }))) return;
    const { [chatId]: _read, ...unread } = appStore.getState().history.chatHistoryUnRead;
    appStore.dispatch(historyActions.setChatHistoryUnRead(unread));
  } catch (error) {
    console.error('Error clearing unread session:', error);
  }
}
