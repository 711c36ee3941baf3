import type { ChatWebsite } from '#contract/records/chat.ts';
import { isSameHost } from '#pages/base/website-domain.ts';

export const newestFirst = (websites: Readonly<Record<string, ChatWebsite>> = {}): ChatWebsite[] =>
  Object.values(websites).toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));

/** The website of a chat that has this address; the newest, if it belongs to none. */
export function websiteAt(
  websites: Readonly<Record<string, ChatWebsite>> | undefined,
  address: string,
): ChatWebsite | undefined {
  const candidates = newestFirst(websites);
  const has = ({ connect_domains: domains = [] }: ChatWebsite) =>
    domains.some(({ domain }) => domain && isSameHost(domain, address));
  return candidates.find(has) ?? candidates[0];
}
