import type { FamilySession } from '#contract/records/chat.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { selectOpenRoot } from '#pages/chat/tasks/task-families.ts';

/** The task whose sessions the bar shows; those of a scheduled task are its runs. */
export function useShownSessions() {
  const taskId = useAppSelector(selectOpenRoot);
  const openId = useAppSelector(({ history }) => history.currentChatId);
  const sessions = useAppSelector(({ history }) => history.currentChatTabList);
  const isScheduled = useAppSelector(isScheduledTask);
  return { taskId, openId, sessions, isScheduled };
}

export function isScheduledTask(state: AppState): boolean {
  const { chatHistoryMap, currentChatId } = state.history;
  const records = [chatHistoryMap[selectOpenRoot(state) ?? 0], chatHistoryMap[currentChatId ?? 0]];
  return records.some((chat) => chat?.is_cron_chat);
}

export const newestSessions = (sessions: readonly FamilySession[]): FamilySession[] =>
  sessions.toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));
