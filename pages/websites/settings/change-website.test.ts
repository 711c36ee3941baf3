import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import { initChatMessageHistory } from '#pages/chat/history/open-chat.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { deleteWebsite } from './change-website.ts';

let service: Service;
beforeEach(async () => {
  ({ service } = await openSessionPage());
});
afterEach(() => service.close());

test('when only the draft of a website could not be deleted, the next try is for the draft', async () => {
  vi.spyOn(toast, 'success').mockImplementation(() => {});
  vi.spyOn(toast, 'error').mockImplementation(() => {});
  const { chat_id: chatId } = service.addChat({}, []);
  const { sites, chats } = service.cloud;
  const { website_id: draft } = sites.add(chatId, {});
  const { website_id: websiteId } = sites.add(chatId, { preview_website_id: draft });
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true }));
  const asked = () =>
    service.requests
      .filter(({ path }) => path.endsWith('delete_chat_website'))
      .map(({ body }) => (JSON.parse(String(body)) as { website_id: number }).website_id);

  const first = service.hold('delete_chat_website');
  const deletion = deleteWebsite({ chatId, websiteId });
  await first.arrived;
  const second = service.hold('delete_chat_website');
  first.letGo();
  await second.arrived;
  service.plan({ path: 'delete_chat_website', trouble: { status_code: 7, status_msg: 'No' } });
  second.letGo();
  expect(await deletion).toBe(false);
  expect(await deleteWebsite({ chatId, websiteId })).toBe(true);
  expect(asked()).toEqual([websiteId, draft, draft]);
  expect(chats.find(chatId)?.chat_websites).toEqual({});
});
