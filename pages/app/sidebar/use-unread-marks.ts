import { useEffect } from 'react';
import { appStore } from '#pages/core/store/app-store.ts';
import { markChatAsUnread } from '#pages/chat/history/read-marks.ts';
import { selectOpenRoot } from '#pages/chat/tasks/task-families.ts';

/** A task that changes while the user looks elsewhere has news, also when it begins and ends between two drawings. */
export function useUnreadMarks(): void {
  useEffect(() => {
    let known = appStore.getState().history.chatHistoryMap;
    return appStore.subscribe(() => {
      const state = appStore.getState();
      const { chatHistoryMap: chats, currentChatId } = state.history;
      if (chats === known) return;
      const before = known;
      known = chats;
      const open = [currentChatId, selectOpenRoot(state)];
      const changed = Object.values(chats).filter(({ chat_id: id, chat_status: status }) => {
        const former = before[id];
        return former?.chat_id && former.chat_status && status && former.chat_status !== status && !open.includes(id);
      });
      for (const { chat_id: id } of changed) appStore.dispatch(markChatAsUnread(id));
    });
  }, []);
}
