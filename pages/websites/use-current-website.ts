import type { ChatWebsite } from '#contract/records/chat.ts';
import { isSameHost } from '#pages/base/website-domain.ts';
import { type FinalDisplay, FinalDisplayType } from '#pages/chat/results/final-display.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

interface ShownWebsite {
  readonly currentWebsite: ChatWebsite | null;
  /** Its draft, in which changes are tried. */
  readonly currentDraftWebsite: ChatWebsite | null;
}

const NONE: ShownWebsite = { currentWebsite: null, currentDraftWebsite: null };

/** Which of a chat's websites a result shows; the newest, if its address belongs to none. */
export function useCurrentWebsite(chatId: number | null, display: FinalDisplay | null): ShownWebsite {
  const websites = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]?.chat_websites);
  if (!websites || display?.type !== FinalDisplayType.DeployUrl) return NONE;
  const newestFirst = Object.values(websites).toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));
  const shown = newestFirst.find(({ connect_domains: domains = [] }) =>
    domains.some(({ domain }) => domain && isSameHost(domain, display.text)),
  );
  const currentWebsite = shown ?? newestFirst[0] ?? null;
  const draftId = currentWebsite?.preview_website_id;
  const draft = draftId ? newestFirst.find(({ website_id: id }) => id === draftId) : undefined;
  return { currentWebsite, currentDraftWebsite: draft ?? null };
}
