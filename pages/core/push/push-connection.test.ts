import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { authBridge } from '#contract/bridge/auth.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import { type AgentEvent, AgentEventType } from '#contract/records/agent-event.ts';
import { Command, PING_COMMAND } from '#contract/records/packet.ts';
import { encodePacket } from '#service/server/push-channel.ts';
import { type Service, startService } from '#service/start-service.ts';
import { fetchInNode } from '#testing/fetch-in-node.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { setToken } from '../sign-in/token-storage.ts';
import { makeStore } from '../store/make-store.ts';
import { PushConnection } from './push-connection.ts';

let service: Service;
let shell: ScriptedShell;
let pageWindow: EventTarget;
let connection: PushConnection;
const events: AgentEvent[] = [];
const onEvent = (event: AgentEvent) => void events.push(event);
const onOpen = vi.fn();
const releases: (() => void)[] = [];
const hold = (listener = { onEvent, onOpen }) => releases.push(connection.hold(listener));

const LiveSocket = WebSocket;
const sockets: WatchedSocket[] = [];
class WatchedSocket extends LiveSocket {
  /** Gone without a word: it looks open, and nothing arrives any more. */
  isDead = false;
  heard = 0;

  constructor(address: string) {
    super(address);
    sockets.push(this);
    this.addEventListener('message', (event) => {
      if (this.isDead) event.stopImmediatePropagation();
      else this.heard += 1;
    });
  }
}

const opened = (times: number) => expect.poll(() => onOpen.mock.calls.length).toBe(times);
const PING_INTERVAL = 30_000;
const LIMIT_AFTER_SLEEP = 5000;
const CLOSING_TIME = 1000;

const eventOf = (chat_id: number): AgentEvent => ({ type: AgentEventType.AgentStatus, chat_id });
const heardChats = () => events.map(({ chat_id }) => chat_id);

beforeEach(async () => {
  // Time passes when a test says so; the network is real, and `expect.poll` waits for it.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  service = await startService();
  shell = new ScriptedShell().answer(storageBridge, { setTokens: () => ({ success: true }) });
  pageWindow = openNodePage(shell.globals({ serviceOrigin: service.origin }));
  vi.stubGlobal('WebSocket', WatchedSocket);
  makeStore(idleReducers);
  setToken(service.signIn().accessToken);
  connection = new PushConnection();
});
afterEach(async () => {
  for (const release of releases.splice(0)) release();
  vi.advanceTimersByTime(CLOSING_TIME);
  vi.useRealTimers();
  events.length = 0;
  sockets.length = 0;
  onOpen.mockReset();
  await service.close();
});

test('several screens share one socket and hear each event once, in order', async () => {
  hold();
  hold();
  await opened(1);
  for (const chat of [1, 2, 3, 4, 5]) service.push(eventOf(chat));
  await vi.waitFor(() => expect(heardChats()).toEqual([1, 2, 3, 4, 5]));
  expect(service.connections()).toBe(1);
});

test('frames that are no events do no harm', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  hold();
  await vi.waitFor(() => expect(service.connections()).toBe(1));
  const whole = encodePacket(Command.Business, JSON.stringify(eventOf(1)));
  service.pushFrame(whole.slice(0, whole.length / 2));
  service.pushFrame(encodePacket(Command.Business, '{"chat_id":'));
  service.pushFrame(encodePacket(PING_COMMAND, JSON.stringify(eventOf(2))));
  service.pushFrame(encodePacket(Command.BusinessStreaming, JSON.stringify(eventOf(3))));
  await vi.waitFor(() => expect(heardChats()).toEqual([3]));
});

test('a lost channel comes back by itself, each time with one socket', async () => {
  hold();
  for (const openings of [1, 2, 3]) {
    await opened(openings);
    expect(service.connections()).toBe(1);
    service.cut();
    await expect.poll(() => connection.isConnected()).toBe(false);
    vi.advanceTimersByTime(1000);
  }
});

test('when the network returns, nobody waits for the next attempt', async () => {
  hold();
  await opened(1);
  service.cut(Infinity);
  await expect.poll(() => connection.isConnected()).toBe(false);
  service.cut();
  pageWindow.dispatchEvent(new Event('online'));
  await opened(2);
  expect(service.connections()).toBe(1);
});

test('a connection that has died without a word is replaced', async () => {
  hold();
  await opened(1);
  const [socket] = sockets as [WatchedSocket];
  // Its welcome, and the answer to the first ping.
  await expect.poll(() => socket.heard).toBe(2);
  for (const heard of [3, 4, 5]) {
    vi.advanceTimersByTime(PING_INTERVAL);
    await expect.poll(() => socket.heard).toBe(heard);
  }
  expect(sockets).toHaveLength(1);
  socket.isDead = true;
  vi.advanceTimersByTime(2 * PING_INTERVAL + 1000);
  await opened(2);
  await expect.poll(() => service.connections()).toBe(1);
});

test('a connection that dies in its first moments is replaced, after a sleep at once', async () => {
  hold();
  await opened(1);
  for (const [index, wait] of [PING_INTERVAL, LIMIT_AFTER_SLEEP].entries()) {
    const socket = sockets[index]!;
    await expect.poll(() => socket.heard).toBe(2);
    socket.isDead = true;
    if (wait === LIMIT_AFTER_SLEEP) shell.send(systemBridge.onWakeUp, undefined);
    else vi.advanceTimersByTime(PING_INTERVAL);
    vi.advanceTimersByTime(wait);
    await expect.poll(() => connection.isConnected()).toBe(false);
    vi.advanceTimersByTime(1000);
    await opened(index + 2);
  }
});

test('the next screen takes the channel over; without one it closes for good', async () => {
  hold();
  await opened(1);
  releases.pop()?.();
  hold();
  vi.advanceTimersByTime(CLOSING_TIME);
  expect(connection.isConnected()).toBe(true);
  releases.pop()?.();
  vi.advanceTimersByTime(CLOSING_TIME);
  await expect.poll(() => sockets[0]?.readyState).toBe(WebSocket.CLOSED);
  vi.advanceTimersByTime(10 * PING_INTERVAL);
  expect(sockets).toHaveLength(1);
});

test('a session that has ended while nobody asked anything leads to the sign-in window', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const openLogin = vi.fn(() => ({ success: true }) as const);
  shell
    .answer(proxyBridge, { proxyFetch: (_caller, request) => fetchInNode(request) })
    .answer(storageBridge, { clearTokens: () => ({ success: true }), clearUser: () => ({ success: true }) })
    .answer(authBridge, { navigateToLogin: openLogin });
  hold();
  await opened(1);
  service.cloud.accounts.signOutEverywhere();
  service.cut();
  await expect.poll(() => connection.isConnected()).toBe(false);
  vi.advanceTimersByTime(1000);
  await expect.poll(() => openLogin.mock.calls.length).toBe(1);
});

test('nobody connects without a session', () => {
  localStorage.clear();
  hold();
  expect(sockets).toEqual([]);
});
