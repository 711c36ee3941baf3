import { expect, test } from 'vitest';
import { TypingPace } from './typing-pace.ts';

const FRAME_MS = 16;

test('one character every 5 ms, whatever the frames', () => {
  const pace = new TypingPace(0, 0);
  const text = 'a'.repeat(300);
  expect([5, 16, 100, 104, 105].map((time) => pace.advance(text, time))).toEqual([1, 3, 20, 20, 21]);
});

test('however much has come, it is shown within two seconds, and what streams on is never later than that', () => {
  const pace = new TypingPace(0, 0);
  const arrivals: number[] = [];
  let latest = 0;
  let shown = 0;
  for (let time = 0; time < 20_000; time += FRAME_MS) {
    const length = 30_000 + Math.floor(time * 0.7);
    while (arrivals.length < length) arrivals.push(time);
    const now = pace.advance('a'.repeat(length), time);
    for (; shown < now; shown += 1) latest = Math.max(latest, time - (arrivals[shown] ?? 0));
  }
  expect(latest).toBeLessThanOrEqual(2000);
  expect(latest).toBeGreaterThan(1000);
});

test('an emoji is never cut in half', () => {
  const pace = new TypingPace(0, 0);
  expect(pace.advance('a😀b', 10)).toBe(3);
});
