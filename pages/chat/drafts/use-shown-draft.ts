import { useLocation } from 'react-router';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { START_SCREEN } from './drafts.ts';

/** The draft of where the user is: a chat that is still being opened is written to already. */
export function useShownDraft(): string {
  const { pathname, search } = useLocation();
  const chatId = useAppSelector(({ history }) => history.openingChatId ?? history.currentChatId);
  const addressed = pathname === '/' ? null : new URLSearchParams(search).get('id');
  return chatId ? String(chatId) : (addressed ?? START_SCREEN);
}
