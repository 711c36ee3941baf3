import { afterEach, beforeEach, expect, test } from 'vitest';
import { ChatLanguage, ModelType } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { modelsActions } from '#pages/core/store/slices/models-slice.ts';
import type { Service } from '#service/start-service.ts';
import type { NewMessage } from '#service/store/chat-store.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { historyActions } from './history-slice.ts';
import { initChatMessageHistory, loadMoreChatMessages } from './open-chat.ts';

let service: Service;

beforeEach(async () => {
  ({ service } = await openSessionPage());
});
afterEach(() => service.close());

const { dispatch } = { dispatch: (action: Parameters<typeof appStore.dispatch>[0]) => appStore.dispatch(action) };
const history = () => appStore.getState().history;
const texts = () => history().chatMessageHistory.map(({ msg_content }) => msg_content);
const say = (msg_content: string, more: Partial<NewMessage> = {}): NewMessage => ({
  msg_type: MessageType.Agent,
  msg_content,
  ...more,
});
const open = (chat_id: number, more = {}) =>
  appStore.dispatch(initChatMessageHistory({ chat_id, needSelected: true, ...more })).unwrap();
const reload = (chat_id: number) => open(chat_id, { isReload: true, refetch: true });
const addChat = (chat_title: string, messages = [say(chat_title)], more = {}) =>
  service.addChat({ chat_title, ...more }, messages).chat_id;

test('after quick changes the chat asked for last is open, and a way back home ends the wait', async () => {
  const [first, second] = [addChat('First'), addChat('Second')];
  const answer = service.hold('get_chat_detail');
  const slow = open(first);
  await answer.arrived;
  await open(second);
  answer.letGo();
  await slow;
  expect([history().currentChatId, texts()]).toEqual([second, ['Second']]);
  expect(history().chatHistoryMap[first]?.chat_title).toBe('First');

  const late = open(first);
  dispatch(historyActions.setCurrentChatId(null));
  await late;
  expect([history().currentChatId, history().loading.selectChat]).toEqual([null, false]);
});

test('an opened chat brings its folder, language, model and panel; one without a folder shows none', async () => {
  const tool_call = {
    tool_call_id: 'a',
    tool_call_name: 'bash',
    tool_type: ToolType.Bash,
    tool_call_status: ToolCallStatus.Finished,
  };
  const model_option = { display_name: 'Deep', model_type: ModelType.Deep };
  const more = { workspace_dir: '/work/3', chat_language: ChatLanguage.Chinese, model_option };
  await open(addChat('With', [say('', { tool_call })], more));
  const { desktop, models, studio } = appStore.getState();
  expect([desktop.workspaceDir, history().language, models.selectedModel]).toEqual([
    '/work/3',
    'zh-Hans',
    model_option,
  ]);
  expect([studio.isStudioOpen, studio.studioSelectedKey]).toEqual([true, StudioTab.default]);

  await open(addChat('Without', [say('Without')], { workspace_dir: undefined }));
  expect([appStore.getState().desktop.workspaceDir, history().language]).toEqual([undefined, 'en']);
  expect(appStore.getState().studio.isStudioOpen).toBe(false);
});

test('a reload brings what was missed and leaves the choices, the panel and older pages alone', async () => {
  const chatId = addChat(
    'Long',
    ['one', 'two', 'three', 'four'].map((text) => say(text)),
  );
  await open(chatId, { size: 2 });
  await appStore.dispatch(loadMoreChatMessages({ chat_id: chatId, size: 1 }));
  expect(texts()).toEqual(['two', 'three', 'four']);

  const fast = { display_name: 'Fast', model_type: ModelType.Fast };
  dispatch(modelsActions.setSelectedModel(fast));
  dispatch(studioActions.setStudioOpen(true));
  service.cloud.feed.chats.addMessage(chatId, say('five'));
  await open(chatId, { isReload: true, size: 3 });
  expect(texts()).toEqual(['two', 'three', 'four', 'five']);
  expect([appStore.getState().models.selectedModel, appStore.getState().studio.isStudioOpen]).toEqual([fast, true]);

  await appStore.dispatch(loadMoreChatMessages({ chat_id: chatId }));
  expect(texts()).toEqual(['one', 'two', 'three', 'four', 'five']);
  expect(history().chatHistoryMap[chatId]?.messagesHasMore).toBe(false);
});

test('older messages that come when the chat was left and opened anew leave no gap in it', async () => {
  const chatId = addChat(
    'Long',
    ['one', 'two', 'three'].map((text) => say(text)),
  );
  await open(chatId, { size: 1 });
  await appStore.dispatch(loadMoreChatMessages({ chat_id: chatId, size: 1 }));
  const answer = service.hold('get_chat_detail');
  const late = appStore.dispatch(loadMoreChatMessages({ chat_id: chatId, size: 1 }));
  await answer.arrived;
  await open(addChat('Other'));
  await open(chatId, { size: 1 });
  answer.letGo();
  await late;
  expect(texts()).toEqual(['three']);
  await appStore.dispatch(loadMoreChatMessages({ chat_id: chatId }));
  expect(texts()).toEqual(['one', 'two', 'three']);
});

test('a chat that was begun here takes its language and family with the first reload', async () => {
  await open(addChat('Family'));
  const chatId = addChat('新任务', [say('你好')], { chat_language: ChatLanguage.Chinese, agent_pod_ip: '10.0.0.7' });
  dispatch(historyActions.setCurrentChatId(chatId));
  await reload(chatId);
  const { language, currentPodIp, currentChatTabList } = history();
  expect([language, currentPodIp, currentChatTabList.map(({ chat_id: id }) => id)]).toEqual([
    'zh-Hans',
    '10.0.0.7',
    [chatId],
  ]);
});

test('a title that comes while the chat is being fetched stays, also above its messages', async () => {
  const chatId = addChat('');
  const answer = service.hold('get_chat_detail');
  const opened = open(chatId);
  await answer.arrived;
  dispatch(historyActions.updateChatStatus({ chat_id: chatId, chat_title: 'Tides' }));
  answer.letGo();
  await opened;
  const { chatHistoryMap, currentChatTabList } = history();
  expect([chatHistoryMap[chatId], ...currentChatTabList].map((chat) => chat?.chat_title)).toEqual(['Tides', 'Tides']);
});

test('a message on its way survives a reload, and once the service has it there is one of it', async () => {
  const chatId = addChat('Chat');
  await open(chatId);
  const chat_message = { msg_id: 5, timestamp: 5, chat_id: chatId, msg_type: MessageType.User, msg_content: 'Go on' };
  dispatch(historyActions.setSending({ sentAt: 5, chatId }));
  dispatch(historyActions.addChatMessageHistory({ chat_id: chatId, chat_message }));
  await reload(chatId);
  expect(texts()).toEqual(['Chat', 'Go on']);

  const stored = service.cloud.feed.chats.addMessage(chatId, say('Go on', { msg_type: MessageType.User }));
  await reload(chatId);
  const update = { chat_id: chatId, oldMsgId: 5, newMsgId: stored.msg_id, new_msg_content: 'Go on' };
  dispatch(historyActions.updateChatMessageId(update));
  expect(
    history()
      .chatMessageHistory.map(({ msg_id: id }) => id)
      .slice(1),
  ).toEqual([stored.msg_id]);
});

test.each([-3_600_000, 3_600_000])('a sent message keeps its place when the clock is wrong by %s ms', async (error) => {
  const chatId = addChat('Chat');
  await open(chatId);
  const before = history().chatMessageHistory.at(-1)!.timestamp;
  const sentAt = before + 1000 + error;
  const chat_message = { msg_id: sentAt, timestamp: sentAt, msg_type: MessageType.User, msg_content: 'Go on' };
  dispatch(historyActions.addChatMessageHistory({ chat_id: chatId, chat_message }));
  const update = { chat_id: chatId, oldMsgId: sentAt, newMsgId: 7, new_msg_content: 'Go on' };
  dispatch(historyActions.updateChatMessageId(update));
  const { timestamp } = history().chatMessageHistory.at(-1)!;
  // The next answer comes after that.
  expect([timestamp >= before, timestamp < before + 2000]).toEqual([true, true]);
});

test('older messages come with their reasoning', async () => {
  const chatId = addChat('Chat', [say('Yes', { thinking_content: 'a<b' }), say('last')]);
  await open(chatId, { size: 1 });
  await appStore.dispatch(loadMoreChatMessages({ chat_id: chatId }));
  expect(texts()[0]).toContain('a&lt;b');
});

test('only what the user asked for closes a chat that the service refuses', async () => {
  const chatId = addChat('Chat', [say('one'), say('two')]);
  await open(chatId, { size: 1 });
  const refusal = { path: 'chat/get_chat_detail', trouble: { status_code: 7, status_msg: 'No' }, times: 3 };
  service.plan(refusal);
  await expect(reload(chatId)).rejects.toMatchObject({ base_resp: { status_code: 7 } });
  await expect(appStore.dispatch(loadMoreChatMessages({ chat_id: chatId })).unwrap()).rejects.toBeDefined();
  expect([history().goneChatId, texts()]).toEqual([null, ['two']]);
  await expect(open(chatId)).rejects.toBeDefined();
  expect([history().goneChatId, history().loading.selectChat]).toEqual([chatId, false]);
});
