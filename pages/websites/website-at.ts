import type { ChatWebsite, ConnectedDomain } from '#contract/records/chat.ts';
import { isSameHost } from '#pages/base/addresses/website-domain.ts';

export const newestWebsites = (websites: Readonly<Record<string, ChatWebsite>> = {}): ChatWebsite[] =>
  Object.values(websites).toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));

/** The website of a chat that lies at this address, or at least on its host; the newest, if there is none. */
export function websiteAt(
  websites: Readonly<Record<string, ChatWebsite>> | undefined,
  address: string,
): ChatWebsite | undefined {
  const candidates = newestWebsites(websites);
  const findBy = (fits: (domain: string) => boolean) =>
    candidates.find(({ connect_domains: domains = [] }) =>
      domains.some(({ domain }: ConnectedDomain) => domain && fits(domain)),
    );
  return (
    findBy((domain) => address === domain || address.startsWith(`${domain}/`)) ??
    findBy((domain) => isSameHost(domain, address)) ??
    candidates[0]
  );
}
