import { afterEach, beforeEach, expect, test } from 'vitest';
import { MessageType } from '#contract/records/message.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { selectTaskFamilies } from '../tasks/task-families.ts';
import { fetchMoreChatHistoryList } from './chat-list.ts';
import { historyActions } from './history-slice.ts';
import { initChatMessageHistory } from './open-chat.ts';

let service: Service;
let chatIds: number[];

const addChats = (count: number) => Array.from({ length: count }, () => service.addChat({}).chat_id);
const listed = () => selectTaskFamilies(appStore.getState()).map(({ chat_id: id }) => id);
const load = () => appStore.dispatch(fetchMoreChatHistoryList());
const refresh = () => appStore.dispatch(fetchMoreChatHistoryList({ refetch: true, silent: true }));
const open = (chat_id: number) => appStore.dispatch(initChatMessageHistory({ chat_id, needSelected: true }));
const newestFirst = (...ids: number[]) => ids.toSorted((a, b) => b - a);

beforeEach(async () => {
  ({ service } = await openSessionPage());
  chatIds = addChats(70);
});
afterEach(() => service.close());

test('a refreshed list keeps what was loaded, takes over what is new and forgets what was deleted elsewhere', async () => {
  await load();
  await load();
  const [deleted = 0, renamed = 0] = chatIds.slice(-3);
  const added = addChats(2);
  service.cloud.feed.chats.remove(deleted);
  service.cloud.feed.chats.update(renamed, { chat_title: 'Renamed' });
  await refresh();
  const known = chatIds.slice(30).filter((id) => id !== deleted);
  expect(listed()).toEqual(newestFirst(...known, ...added));
  expect(appStore.getState().history.chatHistoryMap[renamed]?.chat_title).toBe('Renamed');

  await load();
  expect(listed()).toHaveLength(61);
  await load();
  expect(listed()).toEqual(newestFirst(...chatIds.filter((id) => id !== deleted), ...added));
  expect(appStore.getState().history.chatHistoryHasMore).toBe(false);
});

test('after more new tasks than a page holds the list begins anew, without a gap; tasks in use stay', async () => {
  const [oldest = 0, followed = 0] = chatIds;
  await open(followed);
  await open(oldest);
  appStore.dispatch(globalActions.addMonitoredChatId(followed));
  await load();
  const added = addChats(25);
  await refresh();
  expect(listed()).toEqual(newestFirst(...added.slice(5), followed, oldest));
  await load();
  expect(listed()).toEqual(newestFirst(...added, ...chatIds.slice(-15), followed, oldest));
});

test('the websites of the open task stay with their messages when the list is read again', async () => {
  const file = { msg_type: MessageType.File, msg_content: '', attachments: [] };
  const { chat_id } = service.addChat({}, [file]);
  const { website_id } = service.cloud.sites.add(chat_id, {});
  await open(chat_id);
  const messageOfSite = () => appStore.getState().history.chatHistoryMap[chat_id]?.chat_websites?.[website_id]?.msg_id;
  const messageId = messageOfSite();
  expect(messageId).toBeGreaterThan(0);
  await refresh();
  expect(messageOfSite()).toBe(messageId);
});

test('a late answer brings nothing back and takes nothing away', async () => {
  await load();
  const deleted = chatIds.at(-1) ?? 0;
  const answer = service.hold('list_chat');
  const late = refresh();
  await answer.arrived;
  appStore.dispatch(historyActions.removeChatHistory({ chatId: deleted }));
  const [added = 0] = addChats(1);
  await open(added);
  await open(chatIds[0] ?? 0);
  answer.letGo();
  await late;
  expect(listed()).toEqual(newestFirst(added, ...chatIds.slice(50, -1), chatIds[0] ?? 0));
});
