import type { ChatWebsite } from '#contract/records/chat.ts';
import { DomainConnectStatus, DomainProvider } from '#contract/records/website-codes.ts';

/** The domain by which a site is known: the user's own before one of ours. One that doesn't lead there yet comes last. */
export function domainOf({ connect_domains: all = [] }: ChatWebsite): string {
  const reachable = all.filter(({ status }) => status !== DomainConnectStatus.Connecting);
  const domains = reachable.length > 0 ? reachable : all;
  const ofProvider = (provider: DomainProvider) => domains.find(({ type }) => type === provider);
  const known = ofProvider(DomainProvider.Entri) ?? ofProvider(DomainProvider.OrbiskSpace) ?? domains[0];
  return known?.domain ?? '';
}

/** The service names domains with or without a scheme. */
export const siteAddress = (domain: string): string =>
  !domain || /^https?:\/\//.test(domain) ? domain : `https://${domain}`;
