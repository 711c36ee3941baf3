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

const eventOf = (chat_id: number): AgentEvent => ({ type: AgentEventType.AgentStatus, chat_id });
const heardChats = () => events.map(({ chat_id }) => chat_id);

beforeEach(async () => {
  service = await startService();
  const shell = new ScriptedShell().answer(storageBridge, { setTokens: () => ({ success: true }) });
  pageWindow = openNodePage(shell.globals({ serviceOrigin: service.origin }));
  makeStore(idleReducers);
  setToken(service.signIn().accessToken);
  connection = new PushConnection();
});
afterEach(async () => {
  for (const release of releases.splice(0)) release();
  events.length = 0;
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
    await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(openings), 3000);
    expect(service.connections()).toBe(1);
    service.cut();
  }
});

test('when the network returns, nobody waits for the next attempt', async () => {
  hold();
  await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(1));
  service.cut(3500);
  // By now the next attempt is four seconds away.
  await new Promise((later) => setTimeout(later, 3600));
  pageWindow.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(2), 500);
  expect(service.connections()).toBe(1);
});

test('a connection that has died without a word is replaced', async () => {
  let isDead = false;
  const LiveSocket = WebSocket;
  class MortalSocket extends LiveSocket {
    constructor(address: string) {
      super(address);
      this.addEventListener('message', (event) => isDead && event.stopImmediatePropagation());
    }
  }
  vi.stubGlobal('WebSocket', MortalSocket);
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const passMinute = async () => {
    for (const _half of [1, 2]) {
      vi.advanceTimersByTime(30_000);
      await new Promise((later) => setTimeout(later, 200));
    }
  };
  try {
    hold();
    await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(1));
    await passMinute();
    expect(onOpen).toHaveBeenCalledTimes(1);
    isDead = true;
    await passMinute();
    await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(2), 3000);
    expect(service.connections()).toBe(1);
  } finally {
    vi.useRealTimers();
    vi.stubGlobal('WebSocket', LiveSocket);
  }
});

test('the next screen takes the channel over; without one it closes for good', async () => {
  hold();
  await vi.waitFor(() => expect(onOpen).toHaveBeenCalledTimes(1));
  releases.pop()?.();
  hold();
  await new Promise((later) => setTimeout(later, 1200));
  expect([service.connections(), onOpen.mock.calls.length]).toEqual([1, 1]);
  releases.pop()?.();
  await vi.waitFor(() => expect(service.connections()).toBe(0), 2000);
  await new Promise((later) => setTimeout(later, 1200));
  expect(service.connections()).toBe(0);
});

test('nobody connects without a session', async () => {
  localStorage.clear();
  hold();
  await new Promise((later) => setTimeout(later, 100));
  expect(service.connections()).toBe(0);
});
