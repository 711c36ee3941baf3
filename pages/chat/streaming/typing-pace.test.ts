import { expect, test } from 'vitest';
import { afterWholeSign, TypingPace } from './typing-pace.ts';

const FRAME_MS = 16;

test('one character every 5 ms, whatever the frames', () => {
  const pace = new TypingPace(0, 0);
  expect([5, 16, 100, 104, 105].map((time) => pace.advance(300, time))).toEqual([1, 3, 20, 20, 21]);
});

test('however much has come, it is shown within two seconds, and what streams on is never later than that', () => {
  const pace = new TypingPace(0, 0);
  const arrivals: number[] = [];
  let latest = 0;
  let shown = 0;
  for (let time = 0; time < 20_000; time += FRAME_MS) {
    const length = 30_000 + Math.floor(time * 0.7);
    while (arrivals.length < length) arrivals.push(time);
    const now = pace.advance(length, time);
    for (; shown < now; shown += 1) latest = Math.max(latest, time - (arrivals[shown] ?? 0));
  }
  expect(latest).toBeLessThanOrEqual(2000);
  expect(latest).toBeGreaterThan(1000);
});

test('an emoji is never cut in half', () => {
  expect([0, 1, 2, 3, 4].map((place) => afterWholeSign('a😀b', place))).toEqual([0, 1, 3, 3, 4]);
});
