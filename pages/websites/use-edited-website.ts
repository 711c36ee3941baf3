import { WebsiteEnv } from '#contract/records/website-codes.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useCurrentWebsite } from './use-current-website.ts';
import { newestWebsites } from './website-at.ts';

/** The address of the draft whose elements the user can pick now: that of the shown website, or else the newest. */
export function useEditedWebsite(): string | undefined {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const display = useAppSelector(({ history }) => history.finalDisplay);
  const websites = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]?.chat_websites);
  const isEditing = useAppSelector(({ editMode }) => editMode.webEditModeOpen);
  const { currentDraftWebsite } = useCurrentWebsite(chatId, display);
  if (!isEditing) return undefined;
  const draft = currentDraftWebsite ?? newestWebsites(websites).find(({ mode }) => mode === WebsiteEnv.Preview);
  return draft?.connect_domains?.[0]?.domain;
}
