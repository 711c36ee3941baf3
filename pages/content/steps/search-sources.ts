import { MessageType, type ChatMessage, type SearchItem } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { DEFAULT_SITE_ICON_URL } from '#pages/icons/default-site-icon.ts';
import { siteIconUrl } from './site-icon-url.ts';

export interface DecoratedSearchItem extends SearchItem {
  readonly icon_url: string;
}

type ByNumber = Readonly<Record<string, SearchItem>>;

/** The sources that the agent found for each question, under the last message of its answer, each link once. */
export function searchItemsByTurn(messages: readonly ChatMessage[]): ReadonlyMap<number, readonly SearchItem[]> {
  const turns = new Map<number, readonly SearchItem[]>();
  let found: Map<string | undefined, SearchItem> | undefined;
  let last: ChatMessage | undefined;
  const endTurn = () => {
    if (last?.msg_id && found?.size) turns.set(last.msg_id, [...found.values()]);
    found = undefined;
  };

  for (const message of messages) {
    if (message.msg_type === MessageType.User) {
      endTurn();
      found = new Map();
    } else if (found) {
      for (const item of [message.extra_info?.search_items, message.search_results].flatMap((map) => valuesOf(map))) {
        if (!found.has(item.link)) found.set(item.link, item);
      }
      if (message.msg_type === MessageType.ContinueWithAgent) endTurn();
    }
    last = message;
  }
  endTurn();
  return turns;
}

const valuesOf = (items: ByNumber | undefined) => Object.values(items ?? {});

/** The sources that a citation can lead to. */
export function keepLinkedSearchItems(items: ByNumber | undefined): ByNumber {
  return Object.fromEntries(Object.entries(items ?? {}).filter(([, item]) => item.link));
}

export const hostOf = (link = '') => /\/\/([^/]*)/.exec(link)?.[1] ?? '';

export const searchItemTitle = ({ title, link }: SearchItem): string => title || hostOf(link);

/** The site: as the service names it, else as the page's title ends, else by its address. */
export function searchItemSource({ source, title = '', link }: SearchItem): string {
  if (source) return source;
  const parts = title.split('-');
  return parts.length > 1 ? (parts.at(-1) ?? '').trim() : hostOf(link) || title;
}

export function decorateSearchItems(items: readonly SearchItem[]): DecoratedSearchItem[] {
  return items.map((item) => ({
    ...item,
    icon_url: item.link ? siteIconUrl(item.link) : DEFAULT_SITE_ICON_URL,
    source: searchItemSource(item),
    snippet: item.snippet || (item.image_url ? t('showcase_detail_action') : item.link),
  }));
}
