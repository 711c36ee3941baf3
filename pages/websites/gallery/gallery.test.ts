import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { storageBridge } from '#contract/bridge/storage.ts';
import { MessageType } from '#contract/records/message.ts';
import { initChatMessageHistory } from '#pages/chat/history/open-chat.ts';
import { galleryFeedApi } from '#pages/core/api/gallery.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { projectOfChat } from './project-of-chat.ts';
import { publishProject } from './publish-project.ts';
import { remixProject } from './remix-project.ts';

let service: Service;

function signIn(realUserID: string): void {
  appStore.dispatch(userActions.login({ userID: '1', realUserID }));
  setToken(service.signIn().accessToken);
}
const success = vi.spyOn(toast, 'success');
const error = vi.spyOn(toast, 'error');

beforeEach(async () => {
  const session = await openSessionPage();
  ({ service } = session);
  session.shell.answer(storageBridge, { setUser: () => ({ success: true }) });
  signIn('2');
  for (const told of [success, error]) told.mockReset().mockImplementation(() => {});
});
afterEach(() => service.close());

/** Publishes what the open task has made; answers the request. */
async function publish(file?: string) {
  const attachments = file ? [{ file: { file_name: 'deploy_url.txt', file_url: file } }] : [];
  const { chat_id: chatId } = service.addChat({ chat_title: 'The harbour' }, [
    { msg_type: MessageType.User, msg_content: 'A site about our harbour' },
    { msg_type: MessageType.File, msg_content: '', attachments },
  ]);
  if (!file) service.cloud.sites.add(chatId, {});
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true }));
  const isPublished = await publishProject(chatId, await projectOfChat(appStore.getState(), chatId), true);
  const request = service.requests.findLast(({ path }) => path.endsWith('publish_chat'));
  return { isPublished, request: JSON.parse(String(request?.body)) as object };
}

test('a website that the service knows is published without its address, any other with the delivered one', async () => {
  const known = await publish();
  expect(known.isPublished).toBe(true);
  expect(known.request).not.toHaveProperty('website_url');

  const { objects, storageOrigin } = service.cloud;
  objects.put('deploy_url.txt', Buffer.from('It is at https://harbour.example/ now'), 'text/plain');
  expect((await publish(`${storageOrigin()}/deploy_url.txt`)).request).toMatchObject({
    chat_title: 'The harbour',
    website_url: 'https://harbour.example/',
  });
});

test('a project of somebody else is copied after a question, one of our own at once', async () => {
  await publish();
  const { galleries: [project] = [] } = await galleryFeedApi.fetchGalleryFeed({ type: 1, limit: 20 });
  if (!project) throw new Error('Nothing is published');
  const navigate = vi.fn<(path: string) => void>();

  await remixProject(project, navigate as never);
  expect(navigate).not.toHaveBeenCalled();
  const question = appStore.getState().dialogs.confirm;
  service.plan({ path: 'remix_gallery', trouble: { status_code: 1, status_msg: 'Not this one' } });
  expect(await question?.act()).toBe(false);
  expect(error).toHaveBeenCalledWith('Not this one');
  expect(await question?.act()).toBe(true);
  expect(navigate).toHaveBeenCalledWith(expect.stringMatching(/^\/chat\?id=\d+$/));

  signIn(String(project.creator_id));
  await remixProject(project, navigate as never);
  expect(navigate).toHaveBeenCalledTimes(2);
});
