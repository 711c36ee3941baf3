import { expect, test } from 'vitest';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { searchItemsByTurn, searchItemSource } from './search-sources.ts';

const message = (msg_id: number, msg_type: MessageType, links: string[] = []): ChatMessage => ({
  msg_id,
  msg_type,
  msg_content: '',
  timestamp: msg_id,
  search_results: Object.fromEntries(links.map((link, index) => [index, { link, title: `${msg_id}` }])),
});

test('the sources of a turn stand under its last message, each link once', () => {
  const turns = searchItemsByTurn([
    message(1, MessageType.User),
    message(2, MessageType.Agent, ['x', 'y']),
    message(3, MessageType.Agent, ['y', 'z']),
    message(4, MessageType.User),
    message(5, MessageType.Agent),
  ]);
  expect([...turns.keys()]).toEqual([3]);
  expect(turns.get(3)?.map(({ link, title }) => `${link}${title}`)).toEqual(['x2', 'y2', 'z3']);
});

test.each([
  [{ title: 'Weather today - City News' }, 'City News'],
  [{ title: 'Weather', link: 'ftp://example.org/x' }, 'example.org'],
  [{ title: 'Weather' }, 'Weather'],
])('the site of %o', (item, expected) => expect(searchItemSource(item)).toBe(expected));
