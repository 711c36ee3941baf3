import type { ChatWebsite, ConnectedDomain } from '#contract/records/chat.ts';
import { DomainConnectStatus, type DomainProvider } from '#contract/records/website-codes.ts';
import type { Pace } from '../agent/pace.ts';
import type { ChatStore } from './chat-store.ts';
import type { DeployedSites } from './deployed-sites.ts';

/** Steps of the agent that it takes until a new domain leads to its site. */
const CONNECTING_TIME = 8;

const withScheme = (domain: string) => (/^https?:/.test(domain) ? domain : `https://${domain}`);

/** Domains that users gave to their sites. */
export class SiteDomains {
  readonly #chats: ChatStore;
  readonly #sites: DeployedSites;
  readonly #pace: Pace;
  /** When each of those that are under way was asked for. */
  readonly #asked = new Map<string, number>();

  constructor(chats: ChatStore, sites: DeployedSites, pace: Pace) {
    this.#chats = chats;
    this.#sites = sites;
    this.#pace = pace;
  }

  /** The chat that has a site with this domain. */
  holderOf(domain: string): number | undefined {
    const holds = ({ connect_domains: domains = [] }: ChatWebsite) =>
      domains.some((entry) => entry.domain === withScheme(domain));
    return this.#chats.withWebsites().find((chat) => Object.values(chat.chat_websites ?? {}).some(holds))?.chat_id;
  }

  connect(chatId: number, websiteId: number, name: string, type: DomainProvider): void {
    const domain = withScheme(name);
    const entry = { domain, type, status: DomainConnectStatus.Connecting };
    this.#asked.set(domain, Date.now());
    this.#change(chatId, websiteId, (domains) => [...domains.filter((known) => known.domain !== domain), entry]);
  }

  disconnect(chatId: number, websiteId: number, domain: string): void {
    this.#change(chatId, websiteId, (domains) => domains.filter((entry) => entry.domain !== withScheme(domain)));
  }

  /** The chat's sites, with their domains as they are by now. */
  websitesOf(chatId: number): Readonly<Record<string, ChatWebsite>> {
    const isThere = ({ domain }: ConnectedDomain) =>
      Date.now() - (this.#asked.get(domain) ?? 0) >= this.#pace.stepDelay * CONNECTING_TIME;
    const settle = (entry: ConnectedDomain) =>
      isThere(entry) ? { ...entry, status: DomainConnectStatus.Connected } : entry;
    for (const id of Object.keys(this.#chats.find(chatId)?.chat_websites ?? {})) {
      this.#change(chatId, Number(id), (domains) => domains.map(settle));
    }
    return this.#chats.find(chatId)?.chat_websites ?? {};
  }

  #change(chatId: number, websiteId: number, change: (domains: ConnectedDomain[]) => ConnectedDomain[]): void {
    const website = this.#sites.find(chatId, websiteId);
    if (!website) return;
    this.#sites.save(chatId, { ...website, connect_domains: change(website.connect_domains ?? []) });
  }
}
