import { useEffect } from 'react';
import { appStore } from '#pages/core/store/app-store.ts';
import { markChatAsUnread } from '#pages/chat/history/read-marks.ts';
import { selectOpenRoot } from '#pages/chat/tasks/task-families.ts';

/**
 * A task that changes while the user looks elsewhere has news, also when it begins and ends between two drawings, or
 * before it is listed here.
 */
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
      const changed = Object.keys(chats)
        .map(Number)
        .filter((id) => {
          const [former, status] = [before[id]?.chat_status, chats[id]?.chat_status];
          return former && status && former !== status && !open.includes(id);
        });
      for (const id of changed) appStore.dispatch(markChatAsUnread(id));
    });
  }, []);
}
