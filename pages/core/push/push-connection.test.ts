import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { storageBridge } from '#contract/bridge/storage.ts';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import { AgentEventType } from '#contract/records/codes.ts';
import { Command, PING_COMMAND } from '#contract/records/packet.ts';
import { encodePacket } from '#service/push-channel.ts';
import { type Service, startService } from '#service/start-service.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { setToken } from '../sign-in/token-storage.ts';
import { makeStore } from '../store/make-store.ts';
import { PushConnection } from './push-connection.ts';

let service: Service;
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
  pongs = 0;

  constructor(address: string) {
    super(address);
    sockets.push(this);
    this.addEventListener('message', (event) => {
      if (this.isDead) event.stopImmediatePropagation();
      else this.pongs += 1;
    });
  }
}

/** Time passes when the test says so; the network is real, and `expect.poll` waits for it. */
const stopTheClock = () =>
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
const opened = (times: number) => expect.poll(() => onOpen.mock.calls.length).toBe(times);
const MINUTE = 60_000;

const eventOf = (chat_id: number): AgentEvent => ({ type: AgentEventType.AgentStatus, chat_id });
const heardChats = () => events.map(({ chat_id }) => chat_id);

beforeEach(async () => {
  service = await startService();
  const shell = new ScriptedShell().answer(storageBridge, { setTokens: () => ({ success: true }) });
  pageWindow = openNodePage(shell.globals({ serviceOrigin: service.origin }));
  vi.stubGlobal('WebSocket', WatchedSocket);
  makeStore(idleReducers);
  setToken(service.signIn().accessToken);
  connection = new PushConnection();
});
afterEach(async () => {
  vi.useRealTimers();
  for (const release of releases.splice(0)) release();
  events.length = 0;
  sockets.length = 0;
  onOpen.mockReset();
  await service.close();
});

test('several screens share one socket and hear each event once, in order', async () => {
  hold();
  hold();
  await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(1));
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
    await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(openings));
    expect(service.connections()).toBe(1);
    service.cut();
  }
});

test('when the network returns, nobody waits for the next attempt', async () => {
  stopTheClock();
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
  stopTheClock();
  hold();
  await opened(1);
  const [socket] = sockets as [WatchedSocket];
  for (const pongs of [1, 2, 3]) {
    vi.advanceTimersByTime(MINUTE / 2);
    await expect.poll(() => socket.pongs).toBe(pongs);
  }
  expect(sockets).toHaveLength(1);
  socket.isDead = true;
  vi.advanceTimersByTime(MINUTE + 1000);
  await opened(2);
  await expect.poll(() => service.connections()).toBe(1);
});

test('the next screen takes the channel over; without one it closes for good', async () => {
  stopTheClock();
  hold();
  await opened(1);
  releases.pop()?.();
  hold();
  vi.advanceTimersByTime(MINUTE);
  expect(connection.isConnected()).toBe(true);
  releases.pop()?.();
  vi.advanceTimersByTime(MINUTE);
  await expect.poll(() => sockets[0]?.readyState).toBe(WebSocket.CLOSED);
  vi.advanceTimersByTime(MINUTE);
  expect(sockets).toHaveLength(1);
});

test('nobody connects without a session', () => {
  localStorage.clear();
  hold();
  expect(sockets).toEqual([]);
});
