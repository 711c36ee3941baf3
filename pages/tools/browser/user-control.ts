import { ChatStatus, StopBizType, type ServiceChat } from '#contract/records/chat.ts';
import { onRunEnd } from '#pages/chat/events/run-end.ts';
import { appStore } from '#pages/core/store/app-store.ts';

type Status = Pick<ServiceChat, 'chat_status' | 'stop_biz_type'>;

/** The agent stands still until the user lets it go on: they paused it, or it met something that only they can do. */
export const isPaused = ({ chat_status: status, stop_biz_type: reason }: Partial<Status> = {}): boolean =>
  status === ChatStatus.StoppedByBrowserTakeover ||
  (status === ChatStatus.WaitInput && reason === StopBizType.BrowserAgentSensitiveScene);

/** Whether the browser is the user's now: nothing may cover the page, or type into it between their letters. */
export function hasUserControl(chatId: number): boolean {
  const chat = appStore.getState().history.chatHistoryMap[chatId];
  return isPaused(chat) || chat?.chat_status === ChatStatus.WaitBrowserTakeover;
}

/** Notes whether the user takes over, or ends the task: what the agent wanted before that is not done any more. */
export function watchUserControl(chatId: number) {
  let isTaken = hasUserControl(chatId);
  const subscriptions = [
    appStore.subscribe(() => {
      isTaken ||= hasUserControl(chatId);
    }),
    onRunEnd((chat, end) => {
      isTaken ||= chat === chatId && end === 'stopped by the user';
    }),
  ];
  return { isTaken: () => isTaken, stop: () => subscriptions.forEach((unsubscribe) => unsubscribe()) };
}
