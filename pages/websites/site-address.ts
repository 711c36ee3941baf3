import type { ChatWebsite } from '#contract/records/chat.ts';
import { DomainProvider } from '#contract/records/website-codes.ts';

/** The domain by which a site is known: the user's own before one of ours. */
export function domainOf({ connect_domains: domains = [] }: ChatWebsite): string {
  const ofProvider = (provider: DomainProvider) => domains.find(({ type }) => type === provider);
  const known = ofProvider(DomainProvider.Entri) ?? ofProvider(DomainProvider.OrbiskSpace) ?? domains[0];
  return known?.domain ?? '';
}

/** The service names domains with or without a scheme. */
export const siteAddress = (domain: string): string =>
  !domain || /^https?:\/\//.test(domain) ? domain : `https://${domain}`;
