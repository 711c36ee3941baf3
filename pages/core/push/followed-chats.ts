import type { AppState } from '../store/state.ts';

/** The chats whose texts the page takes: what the agent writes in others stays unread. */
export const followedChats = ({ history, global, expert }: AppState): readonly number[] =>
  [
    history.currentChatId,
    history.openingChatId,
    ...global.monitoredChatIds,
    expert.draftChatId,
    expert.previewChatId,
  ].filter((chatId) => typeof chatId === 'number');
