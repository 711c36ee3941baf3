import { afterEach, expect, test, vi } from 'vitest';
import { AwaitedReports } from './awaited-reports.ts';
import { NATURAL_PACE } from './pace.ts';

afterEach(() => void vi.useRealTimers());

test('a person who is asked gets more time than a program', async () => {
  vi.useFakeTimers();
  const reports = new AwaitedReports({ ...NATURAL_PACE, toolLimit: 100 });
  const { signal } = new AbortController();
  const answers = ['person', 'program'].map((id) => reports.wait(id, signal));
  expect(reports.extend('person')).toBe(true);
  vi.advanceTimersByTime(1900);
  expect(['person', 'program'].map((id) => reports.give(id, 'yes'))).toEqual([true, false]);
  expect(await Promise.all(answers)).toEqual(['yes', undefined]);
});
