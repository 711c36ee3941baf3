import type { AppDispatch } from '#pages/core/store/app-store.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { readStoredJson, STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { historyActions } from './history-slice.ts';

type ReadMarks = Readonly<Record<string, boolean>>;

function readStoredMarks(): ReadMarks {
  const stored = readStoredJson(STORAGE_KEYS.readChats);
  return typeof stored === 'object' && !Array.isArray(stored) ? (stored as ReadMarks) : {};
}

export const initReadChatsFromStorage = () => (dispatch: AppDispatch) =>
  dispatch(historyActions.setReadChatIds(readStoredMarks()));

/** All tabs share the stored marks, so each change begins with what is stored now. */
const mark = (isRead: boolean) => (chatId: number) => (dispatch: AppDispatch, getState: () => AppState) => {
  const marks = { ...getState().history.readChatIds, ...readStoredMarks(), [chatId]: isRead };
  dispatch(historyActions.setReadChatIds(marks));
  try {
    localStorage.setItem(STORAGE_KEYS.readChats, JSON.stringify(marks));
  } catch {
    // The storage is full: the marks hold as long as the page.
  }
};
export const markChatAsRead = mark(true);
export const markChatAsUnread = mark(false);
