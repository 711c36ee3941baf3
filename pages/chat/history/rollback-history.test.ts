import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AgentEventType } from '#contract/records/agent-event.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { pushConnection } from '#pages/core/push/push-connection.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { handleAgentEvent } from '../dispatcher.ts';
import { changeText, draftText, editDraft } from '../drafts/drafts.ts';
import { historyActions } from './history-slice.ts';
import { initChatMessageHistory } from './open-chat.ts';
import { followOtherPages } from './remove-messages.ts';
import { editMessage, revertToMessage } from './rollback-history.ts';

let service: Service;
let chatId: number;

const { User, Agent } = MessageType;
const history = () => appStore.getState().history;
const texts = () => history().chatMessageHistory.map(({ msg_content: text }) => text);
const messageOf = (text: string) => history().chatMessageHistory.find((message) => message.msg_content === text)!;

beforeEach(async () => {
  ({ service } = await openSessionPage());
  vi.spyOn(toast, 'success').mockImplementation(() => {});
  vi.spyOn(toast, 'error').mockImplementation(() => {});
  const turns = ['One', 'Two', 'Three'].flatMap((text) => [
    { msg_type: User, msg_content: text },
    { msg_type: Agent, msg_content: `Answer to ${text}` },
  ]);
  ({ chat_id: chatId } = service.addChat({ chat_status: ChatStatus.Finished }, turns));
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true }));
});
afterEach(() => service.close());

test('an edited message loses what stood behind it, and nothing that came since; a pushed status wins', async () => {
  const oldAnswer = { ...messageOf('Answer to Three'), timestamp: Date.now() + 1000 };
  const editing = editMessage(messageOf('Two'), 'Two, better');
  const news: ChatMessage = { msg_id: 900, msg_type: Agent, msg_content: 'On it', timestamp: Date.now() + 1000 };
  await handleAgentEvent({ type: AgentEventType.AgentMessage, chat_id: chatId, chat_message: news });
  const status_info = { status: ChatStatus.WaitInput, status_end_timestamp: Date.now() };
  await handleAgentEvent({ type: AgentEventType.AgentStatus, chat_id: chatId, status_info });

  expect(await editing).toBe(true);
  // The run that was under way says its last word late.
  await handleAgentEvent({ type: AgentEventType.AgentMessage, chat_id: chatId, chat_message: oldAnswer });
  expect(texts()).toEqual(['One', 'Answer to One', 'Two, better', 'On it']);
  expect(history().chatHistoryMap[chatId]?.chat_status).toBe(ChatStatus.WaitInput);
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true, isReload: true }));
  expect(texts().slice(0, 3)).toEqual(['One', 'Answer to One', 'Two, better']);
});

test('a message that was taken back is gone with its answer, here and at the service', async () => {
  expect(await revertToMessage(messageOf('Two'))).toBe(true);
  expect(texts()).toEqual(['One', 'Answer to One']);
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true }));
  expect(texts()).toEqual(['One', 'Answer to One']);
});

test.each([
  ['edited', 'send_msg', () => editMessage(messageOf('Two'), 'Two, better')],
  ['taken back', 'chat/revert', () => revertToMessage(messageOf('Two'))],
])('what a run still says while its message is being %s goes, too', async (_how, path, change) => {
  const letGo = pushConnection.hold({ onEvent: (event) => void handleAgentEvent(event) });
  await vi.waitFor(() => expect(service.connections()).toBe(1));
  const asked = service.hold(path);
  const changing = change();
  await asked.arrived;
  service.cloud.feed.message(chatId, { msg_type: Agent, msg_content: 'One more thing' });
  await vi.waitFor(() => expect(texts()).toContain('One more thing'));
  asked.letGo();
  expect(await changing).toBe(true);
  await vi.waitFor(() => expect(texts()).not.toContain('One more thing'));
  letGo();
});

test('what another tab has taken back is gone here, too, but for the text that was to take its place', async () => {
  followOtherPages();
  const [two, three] = [messageOf('Two'), messageOf('Three')];
  changeText(editDraft(two.msg_id), 'Two');
  changeText(editDraft(three.msg_id), 'Three, better');
  changeText(String(chatId), 'And four?');
  service.cloud.feed.chats.removeMessages([two.msg_id, three.msg_id]);
  const otherTab = new BroadcastChannel('taken-back-messages');
  otherTab.postMessage({ chat_id: chatId, msg_ids: [two.msg_id, three.msg_id] });
  await expect.poll(texts).not.toContain('Three');
  otherTab.close();
  expect(draftText(String(chatId))).toBe('And four?\n\nThree, better');
  expect([two, three].map(({ msg_id: id }) => draftText(editDraft(id)))).toEqual(['', '']);
});

test('a user who takes back what is gone here already loses nothing else', async () => {
  const two = messageOf('Two');
  appStore.dispatch(historyActions.removeChatMessageHistory({ chat_id: chatId, msg_ids: [two.msg_id] }));
  expect(await revertToMessage(two)).toBe(true);
  expect(texts()).toContain('One');
});

test('a refused change leaves the chat as it is, and says why', async () => {
  const before = texts();
  service.plan({ path: 'send_msg', trouble: { status_code: 7, status_msg: 'Not now' } });
  expect(await editMessage(messageOf('Two'), 'Two, better')).toBe(false);
  service.plan({ path: 'chat/revert', trouble: { status_code: 7, status_msg: 'Not here' } });
  expect(await revertToMessage(messageOf('Two'))).toBe(false);
  expect(texts()).toEqual(before);
  expect(vi.mocked(toast.error).mock.calls).toEqual([['Not now'], ['Not here']]);
});
