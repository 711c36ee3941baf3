import type { ChatWebsite } from '#contract/records/chat.ts';

export interface WebsiteSettingsRequest {
  website?: ChatWebsite;
  /** True while a domain is still connecting: until then only connected domains are shown. */
  needPoll?: boolean;
  loading?: boolean;
}
