import { useCallback } from 'react';
import { type NavigateFunction, useNavigate } from 'react-router';
import { ChatStatus } from '#contract/records/chat.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { MESSAGE_PAGE_SIZE } from '#pages/core/chat-constants.ts';
import { pageUrl } from '#pages/core/page-paths.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { showOnlyRun } from '../history/family-sessions.ts';
import { fetchChat, type FetchedChat, passOn } from '../history/fetch-chat.ts';
import { type ChatRecord, historyActions } from '../history/history-slice.ts';
import { writeInComposer } from '../drafts/composer-box.ts';
import { keepEarlyKeys } from '../drafts/early-keys.ts';
import { mayLeaveBrowser } from '../events/browser-takeover.ts';
import { askForPage, openPage } from './open-page.ts';
import { isOfOpenTask, rootOf, selectOpenRoot } from './task-families.ts';

interface Task extends Partial<ChatRecord> {
  readonly chat_id: number;
  /** This very chat is meant. Else the id of a task, which is that of its first session, means the one shown last. */
  readonly isSession?: boolean;
}

export function useOpenTask(): (task: Task) => Promise<void> {
  const navigate = useNavigate();
  return useCallback((task) => openTask(task, navigate), [navigate]);
}

/** Opens one run of a scheduled task. */
export function useOpenRun(): (taskId: number, runId: number) => Promise<void> {
  const navigate = useNavigate();
  return useCallback((taskId, runId) => openRun(taskId, runId, navigate), [navigate]);
}

async function openRun(taskId: number, runId: number, navigate: NavigateFunction): Promise<void> {
  const isWanted = askForPage();
  const run = await fetchChat({ chat_id: runId, size: MESSAGE_PAGE_SIZE }).catch((error: unknown) => {
    console.error('Error selecting chat:', error);
    return undefined;
  });
  const fetched = run && showRun(run, taskId, runId);
  if (!isWanted()) return;
  await openChatPage(runId, fetched, navigate);
  await clearUnreadRuns(taskId);
}

/** Shows a task where it is open already, in a new tab while another one runs in this tab, or else here. */
async function openTask(task: Task, navigate: NavigateFunction): Promise<void> {
  const isWanted = askForPage();
  const earlyKeys = keepEarlyKeys(String(task.chat_id));
  const { currentChatId, openingChatId, currentChatTabList: sessions } = appStore.getState().history;
  const isBeside = task.chat_id !== currentChatId && sessions.some(({ chat_id: id }) => id === task.chat_id);
  if (task.isSession && isBeside) {
    // The session on the screen may be at work: it goes on, as after a click on the other one's tab.
    if (await mayLeaveBrowser()) await navigate(`/chat?id=${task.chat_id}`);
    return earlyKeys.stop();
  }
  // A click on the open task keeps it, though another one or another page is on its way already.
  const isLeaving = !location.pathname.startsWith('/chat') || (openingChatId !== null && !isOfOpenTask(openingChatId));
  if (isLeaving && isOfOpenTask(task.chat_id)) await navigate(`/chat?id=${currentChatId}`);
  // Also when another session of it is on the screen.
  if (currentChatId && [currentChatId, selectOpenRoot(appStore.getState())].includes(task.chat_id)) {
    earlyKeys.giveTo(String(currentChatId));
    writeInComposer();
    return;
  }

  try {
    if (await showOpenTab(rootOf(task))) return earlyKeys.stop();
    const { chatId, root, isScheduled, fetched } = await findSession(task);
    // Wherever the task opens, or when, it has what was meant for it.
    earlyKeys.giveTo(String(chatId));
    if (!isWanted()) return earlyKeys.stop();
    if (await openChatPage(chatId, fetched, navigate)) earlyKeys.bringAlong();
    else earlyKeys.stop();
    if (isScheduled) await clearUnreadRuns(root);
  } catch (error) {
    earlyKeys.giveTo(String(likelySession(task.chat_id)));
    earlyKeys.stop();
    // The API client has told the user.
    console.error('Error selecting chat:', error);
  }
  return undefined;
}

/** The page takes over what is known of its chat. Where it doesn't open, nobody shall take that later. */
async function openChatPage(chatId: number, fetched: FetchedChat | undefined, navigate: NavigateFunction) {
  passOn(fetched);
  const isHere = await openPage(`/chat?id=${chatId}`, navigate);
  if (!isHere) passOn(undefined);
  return isHere;
}

/** Leaves this tab as it is. Answers whether the task was open in another one already. */
export async function openTaskInNewTab(chatId: number): Promise<boolean> {
  if (await showOpenTab(chatId)) return true;
  await tabAPI.createTab(pageUrl(`/chat?id=${chatId}`));
  return false;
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

interface FoundSession {
  readonly chatId: number;
  readonly root: number;
  readonly isScheduled: boolean;
  readonly fetched?: FetchedChat;
}

/** The selected session of the task's family; of a scheduled task the newest run, which becomes the selected one. */
async function findSession({ chat_id, is_cron_chat, isSession }: Task): Promise<FoundSession> {
  try {
    const found = await fetchLikelySession(chat_id, isSession ? chat_id : likelySession(chat_id));
    const { chat, family_chats: family = [] } = found.answer;
    const isScheduled = is_cron_chat ?? chat?.is_cron_chat ?? false;
    const root = chat ? rootOf(chat) : chat_id;
    const [newest] = isScheduled
      ? family.toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0))
      : [];
    const selected = newest ?? family.find((session) => session.selected);
    const isTask = root === chat_id && (isScheduled || !isSession);
    const chatId = (isTask && selected?.chat_id) || chat_id;
    return { chatId, root, isScheduled, fetched: isScheduled ? showRun(found, root, chatId) : found };
  } catch (error) {
    if (!is_cron_chat) throw error;
    console.error('Failed to find the newest run:', error);
    return { chatId: chat_id, root: chat_id, isScheduled: true };
  }
}

/** The one that was selected last most likely still is. */
const likelySession = (taskId: number): number =>
  appStore.getState().history.chatHistoryMap[taskId]?.family_chats?.find(({ selected }) => selected)?.chat_id ?? taskId;

/** Each session knows its family: if it is the right one, one answer has it all. */
async function fetchLikelySession(taskId: number, likely: number): Promise<FetchedChat> {
  const { currentChatId, chatHistoryMap } = appStore.getState().history;
  // While an agent works here another tab shows the task, and asks for its messages itself.
  const isShownHere = chatHistoryMap[currentChatId ?? 0]?.chat_status !== ChatStatus.Generating;
  const fetched = await fetchChat({ chat_id: likely, size: isShownHere ? MESSAGE_PAGE_SIZE : 0 });
  const isGone = likely !== taskId && !isAccepted(fetched.answer);
  return isGone ? fetchChat({ chat_id: taskId, size: MESSAGE_PAGE_SIZE }) : fetched;
}

/** Gives a run its tab, and answers the chat with it. */
function showRun(fetched: FetchedChat, taskId: number, runId: number): FetchedChat {
  const { family_chats: runs = [] } = fetched.answer;
  const wanted = runs.find(({ chat_id: id }) => id === runId);
  if (!wanted || (wanted.selected && wanted.shown)) return fetched;
  return { ...fetched, answer: { ...fetched.answer, family_chats: showOnlyRun(runs, taskId, runId) } };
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
