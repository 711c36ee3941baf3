import type { ChatWebsite } from '#contract/records/chat.ts';
import { type FinalDisplay, FinalDisplayType } from '#pages/chat/results/final-display.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { websiteAt } from './website-at.ts';

interface ShownWebsite {
  readonly currentWebsite: ChatWebsite | null;
  /** Its draft, in which changes are tried. */
  readonly currentDraftWebsite: ChatWebsite | null;
}

/** Which of a chat's websites a result shows. */
export function useCurrentWebsite(chatId: number | null, display: FinalDisplay | null): ShownWebsite {
  const websites = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]?.chat_websites);
  const isSite = display?.type === FinalDisplayType.DeployUrl;
  const currentWebsite = (isSite && websiteAt(websites, display.text)) || null;
  return { currentWebsite, currentDraftWebsite: websites?.[currentWebsite?.preview_website_id ?? 0] ?? null };
}
