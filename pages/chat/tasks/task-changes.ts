import { pageChannel } from '#pages/core/page-channel.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { historyActions } from '../history/history-slice.ts';
import { selectOpenRoot } from './task-families.ts';

/** A task that the user has deleted, or given this title. */
export interface TaskChange {
  readonly chat_id: number;
  readonly chat_title?: string;
}

/** Between the pages. */
export const taskChanges = pageChannel<TaskChange>('task-changes');

/** What the user does with a task in one page happens in all. One that shows a deleted task says so and leads home. */
export function followTaskChanges(): () => void {
  return taskChanges.hear(({ chat_id, chat_title }) => {
    const state = appStore.getState();
    const { chatHistoryMap, currentChatId } = state.history;
    if (chat_title !== undefined) {
      // A task that isn't listed here yet comes with its title.
      if (chatHistoryMap[chat_id]) appStore.dispatch(historyActions.updateChatStatus({ chat_id, chat_title }));
      return;
    }
    if (currentChatId && [currentChatId, selectOpenRoot(state)].includes(chat_id)) {
      appStore.dispatch(historyActions.setGoneChatId(currentChatId));
    }
    appStore.dispatch(historyActions.removeChatHistory({ chatId: chat_id }));
  });
}
