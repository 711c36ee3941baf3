import { expect, test } from 'vitest';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { websiteAt } from './website-at.ts';

const website = (website_id: number, ...domains: string[]): ChatWebsite => ({
  website_id,
  create_timestamp: website_id,
  connect_domains: domains.map((domain) => ({ domain })),
});
const websites = {
  1: website(1, 'https://sites.example/1', 'tide.example'),
  2: website(2, 'https://sites.example/2'),
  3: website(3, 'ferry.example'),
};

test.each([
  ['https://sites.example/1/slide-1.html', 1],
  ['https://sites.example', 2],
  ['https://tide.example/', 1],
  ['https://elsewhere.example/', 3],
])('%s belongs to website %i', (address, id) => expect(websiteAt(websites, address)?.website_id).toBe(id));
