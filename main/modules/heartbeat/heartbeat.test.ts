import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { initHeartbeat, stopHeartbeat } from './heartbeat.ts';

const machine = vi.hoisted(() => ({
  fetch: vi.fn(() => Promise.resolve(new Response())),
  powerMonitor: {} as EventEmitter,
  macAddress: '',
}));
vi.mock('electron', async () => {
  const { EventEmitter: Emitter } = await import('node:events');
  machine.powerMonitor = new Emitter();
  return {
    net: { fetch: machine.fetch },
    powerMonitor: machine.powerMonitor,
    app: {
      getVersion: () => '3.0.6',
      userAgentFallback: 'Mozilla/5.0 OrbiskAgent/3.0.6 Chrome/1.2 Electron/4.5 Safari/6',
    },
  };
});
vi.mock('#main/config/env.ts', () => ({ isDev: false, isZh: false }));
vi.mock('#main/config/service.ts', () => ({ DOMAIN_URL: 'https://service' }));
vi.mock('#main/modules/store/settings-store.ts', () => ({ getUserInfo: () => ({ userID: '7' }) }));
vi.mock('./mac-address.ts', () => ({ getMacAddress: () => machine.macAddress }));

beforeEach(() => {
  vi.useFakeTimers();
  machine.fetch.mockClear();
  machine.macAddress = '02:00:00:00:00:01';
});
afterEach(() => {
  stopHeartbeat();
  vi.useRealTimers();
});

const beatsIn = (seconds: number) => {
  const before = machine.fetch.mock.calls.length;
  vi.advanceTimersByTime(seconds * 1000);
  return machine.fetch.mock.calls.length - before;
};

test('one heartbeat every ten seconds, however often it is started', () => {
  initHeartbeat();
  initHeartbeat();
  expect([beatsIn(9), beatsIn(1), beatsIn(10)]).toEqual([0, 1, 1]);
  const [url, request] = machine.fetch.mock.calls[0] as unknown as [string, RequestInit];
  expect(url).toMatch(
    /^https:\/\/service\/trelvo\/api\/v1\/chat\/desktop_heartbeat\?device_platform=web&.*&user_id=7$/,
  );
  expect(request.body).toBe('{"mac_address":"02:00:00:00:00:01"}');
  expect(request.headers).toMatchObject({ 'User-Agent': 'OrbiskAgent Mozilla/5.0 Chrome/1.2 Safari/6' });
});

test('a wake-up starts only what the sleep has stopped', () => {
  const sleep = () => {
    machine.powerMonitor.emit('suspend');
    expect(beatsIn(30)).toBe(0);
    machine.powerMonitor.emit('resume');
  };
  initHeartbeat();
  sleep();
  expect(beatsIn(10)).toBe(1);
  stopHeartbeat();
  sleep();
  expect(beatsIn(30)).toBe(0);
});

test('a start or a wake-up before the network is there puts the heartbeat off until then', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const connectLate = () => {
    expect(beatsIn(30)).toBe(0);
    machine.macAddress = '02:00:00:00:00:01';
    expect(beatsIn(10)).toBe(1);
  };
  machine.macAddress = '';
  initHeartbeat();
  connectLate();
  machine.powerMonitor.emit('suspend');
  machine.macAddress = '';
  machine.powerMonitor.emit('resume');
  connectLate();
});
