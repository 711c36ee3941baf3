import { expect, test, vi } from 'vitest';
import { loadAtStart, loadMissing } from './load-at-start.ts';

const settled = () => new Promise((resolve) => setTimeout(resolve));

test('what fails at the start is loaded when the channel opens, once, and not for those who have left', async () => {
  const load = vi.fn<() => Promise<unknown>>().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('there');
  const left = vi.fn<() => Promise<unknown>>().mockRejectedValue(new Error('offline'));
  loadAtStart(load);
  loadAtStart(left)();
  await settled();
  for (const times of [2, 2]) {
    loadMissing();
    await settled();
    expect([load.mock.calls.length, left.mock.calls.length]).toEqual([times, 1]);
  }
});

test('what people miss on the screen is loaded again also while the channel stays open', async () => {
  vi.useFakeTimers();
  const load = vi.fn<() => Promise<unknown>>().mockRejectedValue(new Error('busy'));
  const stop = loadAtStart(load, 1000);
  await vi.advanceTimersByTimeAsync(3500);
  expect(load).toHaveBeenCalledTimes(3);
  stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(load).toHaveBeenCalledTimes(3);
  vi.useRealTimers();
});

test('a request that fails only after the channel has opened is made again at once', async () => {
  let fail = (_reason: Error) => {};
  const pending = new Promise((_resolve, reject) => (fail = reject));
  const load = vi.fn<() => Promise<unknown>>().mockReturnValueOnce(pending).mockResolvedValue('there');
  loadAtStart(load);
  loadMissing();
  fail(new Error('timeout'));
  await settled();
  expect(load).toHaveBeenCalledTimes(2);
});
