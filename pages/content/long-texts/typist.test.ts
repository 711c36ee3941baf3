import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Typist } from './typist.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const PACE = { speed: 10, chunk: [1, 1], fade: 0 } as const;
const typedBy = (typist: Typist) => {
  const { settled, fresh } = typist.typed();
  return settled + fresh.map(({ text }) => text).join('');
};

test('one character in each step, whole ones only', () => {
  const typist = new Typist();
  typist.type('a👩‍👩‍👧é', PACE);
  const steps = [1, 2, 3].map(() => {
    vi.advanceTimersByTime(10);
    return typedBy(typist);
  });
  expect(steps).toEqual(['a', 'a👩‍👩‍👧', 'a👩‍👩‍👧é']);
  expect(typist.typed().isComplete).toBe(true);
});

test('a text that grows is typed on, another one starts anew', () => {
  const typist = new Typist();
  typist.type('ls', PACE);
  vi.advanceTimersByTime(10);
  // Chunks that come faster than the steps don't hold them up.
  for (const text of ['ls -', 'ls -l', 'ls -la']) {
    typist.type(text, PACE);
    vi.advanceTimersByTime(6);
  }
  expect(typedBy(typist)).toBe('ls');
  typist.type('npm install', PACE);
  expect(typedBy(typist)).toBe('');
  vi.advanceTimersByTime(200);
  expect(typedBy(typist)).toBe('npm install');
});

test('a long text stands within three seconds', () => {
  const text = 'output\n'.repeat(150_000);
  const typist = new Typist();
  typist.type(text, { speed: 30, chunk: [1, 5], fade: 600 });
  vi.advanceTimersByTime(1500);
  expect(typedBy(typist).length).toBeLessThan(text.length);
  vi.advanceTimersByTime(1500);
  expect(typist.typed()).toEqual({ settled: text, fresh: [], isComplete: true });
});

test('characters fade in for their own time, whatever follows', () => {
  const typist = new Typist();
  typist.type('abcdefghij', { speed: 15, chunk: [1, 1], fade: 60 });
  vi.advanceTimersByTime(15 + 60);
  expect(typist.typed().settled).toBe('a');
  expect(typist.typed().fresh.map(({ text }) => text)).toEqual(['b', 'c', 'd', 'e']);
});
