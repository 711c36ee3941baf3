import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notificationBridge } from '#contract/bridge/notification.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import { AgentEventType, AgentNotifyType, ChatStatus, MessageType, ToolCallStatus } from '#contract/records/codes.ts';
import { Command } from '#contract/records/packet.ts';
import type { ToolCall } from '#contract/records/tool-call.ts';
import { browserReducer } from '#pages/browser/browser-slice.ts';
import { pushConnection } from '#pages/core/push/push-connection.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { makeStore } from '#pages/core/store/make-store.ts';
import { encodePacket } from '#service/push-channel.ts';
import { type Service, startService } from '#service/start-service.ts';
import { fetchInNode, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { catchUp } from './catch-up.ts';
import { handleAgentEvent } from './dispatcher.ts';
import { executors } from './executors.ts';
import { historyReducer } from './history-slice.ts';
import { initChatMessageHistory } from './open-chat.ts';
import { streamReducer } from './stream-slice.ts';

const MINUTE = 60_000;

let service: Service;
let letGo: () => void;
const ran: string[] = [];

beforeEach(async () => {
  service = await startService();
  const shell = new ScriptedShell()
    .answer(proxyBridge, { proxyFetch: (_caller, options) => fetchInNode(options) })
    .answer(notificationBridge, { showNotification: () => ({ success: true }) })
    .answer(storageBridge, { setTokens: () => ({ success: true }) });
  openNodePage(shell.globals({ serviceOrigin: service.origin }));
  vi.stubGlobal('document', Object.assign(new EventTarget(), { visibilityState: 'visible', body: { append() {} } }));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  makeStore({ history: historyReducer, stream: streamReducer, browser: browserReducer });
  setToken(service.signIn().accessToken);
  vi.useFakeTimers({ shouldAdvanceTime: true });
});
afterEach(async () => {
  letGo();
  vi.useRealTimers();
  await service.close();
});

/** The same faults in every run. */
function chances(seed: number) {
  let state = seed;
  return (share: number) => {
    state = (state * 1_103_515_245 + 12_345) % 2 ** 31;
    return state / 2 ** 31 < share;
  };
}

test('after cuts, half frames, repeats, wrong order and a long outage the chat is what the service has', async () => {
  console.log('begin', process.hrtime()[0]);
  const chat = service.addChat({}, [{ msg_type: MessageType.User, msg_content: 'Write' }]);
  const { chat_id: chatId } = chat;
  const { feed } = service.cloud;
  await appStore.dispatch(initChatMessageHistory({ chat_id: chatId, needSelected: true }));
  letGo = pushConnection.hold({ onEvent: (event) => void handleAgentEvent(event), onOpen: () => void catchUp() });
  await vi.waitFor(() => expect(pushConnection.isConnected()).toBe(true));

  const call: ToolCall = {
    tool_call_id: 'ls',
    tool_call_name: 'bash',
    tool_call_status: ToolCallStatus.Start,
    tool_call_args: '{"command":"ls"}',
  };
  executors.executeBashTool = async (_chatId, { tool_call_id: id }) => {
    ran.push(id);
    feed.complete({ ...step(), tool_call: { ...call, tool_call_status: ToolCallStatus.Finished } });
  };
  let stepMessage = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
  const step = () => ({ ...stepMessage, timestamp: feed.chats.now() });

  const happens = chances(Number(process.env['SEED'] ?? 7));
  const backwards: [from: number, to: number][] = [];
  const pushed: AgentEvent[] = [];
  const push = service.cloud.feed.chunk.bind(feed);
  feed.status(chatId, ChatStatus.Generating);
  let text = '';
  let message = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
  let longest = 0;
  const unsubscribe = appStore.subscribe(() => {
    const shown = appStore.getState().history.chatMessageHistory.find(({ msg_id: id }) => id === message.msg_id);
    const length = shown?.msg_content.length ?? 0;
    if (length < longest) backwards.push([longest, length]);
    longest = length;
  });
  for (let index = 0; index < 1000; index += 1) {
    text += `${index} words, `;
    message = { ...message, msg_content: text, timestamp: feed.chats.now() };
    push(message, index, index === 999);
    pushed.push({
      type: AgentEventType.AgentMessageChunk,
      chat_id: chatId,
      chat_message_chunk: { ...message, chunk_index: index, finish: false },
    });

    if (happens(0.1)) service.push(pushed[Math.floor(index * 0.9)] as AgentEvent);
    if (happens(0.05)) {
      const frame = encodePacket(Command.Business, JSON.stringify(pushed.at(-1)));
      service.pushFrame(frame.slice(0, frame.length / 2));
    }
    if (happens(0.01)) {
      service.cut();
      await vi.advanceTimersByTimeAsync(1100);
    }
    if (index === 500) { console.log('start outage', process.hrtime()[0]);
      service.cut(10 * MINUTE);
      stepMessage = { ...stepMessage, tool_call: call };
      feed.complete(step());
      feed.notify(chatId, { type: AgentNotifyType.DesktopExection, tool_call: call });
      await vi.advanceTimersByTimeAsync(10 * MINUTE);
      const back = Date.now(); console.log('end outage', process.hrtime()[0]);
      await vi.waitFor(() => expect(pushConnection.isConnected()).toBe(true), { timeout: MINUTE, interval: 500 });
      expect(Date.now() - back).toBeLessThanOrEqual(MINUTE);
      await vi.waitFor(() => expect(ran).toEqual(['ls'])); console.log('ran', process.hrtime()[0]);
    }
    if (index % 20 === 0) await vi.advanceTimersByTimeAsync(5);
  }
  console.log('streamed', process.hrtime()[0]);
  feed.complete({ ...message, timestamp: feed.chats.now() });
  service.cut();
  feed.status(chatId, ChatStatus.Finished);

  const known = feed.chats.messages(chatId).map(({ msg_id: id, msg_content: words }) => [id, words]);
  await vi.waitFor(() => {
    const { chatMessageHistory, chatHistoryMap } = appStore.getState().history;
    expect(chatMessageHistory.map(({ msg_id: id, msg_content: words }) => [id, words])).toEqual(known);
    expect(chatHistoryMap[chatId]?.chat_status).toBe(ChatStatus.Finished);
  }, 10_000);
  unsubscribe(); console.log('done', process.hrtime()[0]);
  expect(backwards).toEqual([]);
  expect(ran).toEqual(['ls']);
  expect(appStore.getState().stream.streamMessages[chatId] ?? {}).toEqual({});
}, 60_000);
