import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  formatDate,
  formatDateTime,
  formatDuration,
  formatHistoryTime,
  formatRelativeTime,
  isSameUtcDay,
} from './format-time.ts';
import { setLanguage } from '../language.ts';
import { loadTexts } from '../translate.ts';

const NOW = new Date(2026, 5, 15, 12).getTime();
const HOUR = 3_600_000;
const DAY = 24 * HOUR;

beforeEach(async () => {
  vi.useFakeTimers({ now: NOW });
  await loadTexts('zh');
});
afterEach(() => {
  vi.useRealTimers();
  setLanguage('en');
});

test.each([
  [-HOUR, 'just now', '刚刚'],
  [59_999, 'just now', '刚刚'],
  [60_000, '1 minute ago', '1分钟前'],
  [7 * DAY - HOUR, '6 days ago', '6天前'],
  [29 * DAY, '4 weeks ago', '4周前'],
  [364 * DAY, '12 months ago', '12个月前'],
  [400 * DAY, 'May 11, 2025', '2025.5.11'],
])('a time %d ms back is "%s" or "%s"', (age, english, chinese) => {
  expect(formatRelativeTime(NOW - age)).toBe(english);
  setLanguage('zh');
  expect(formatRelativeTime(NOW - age)).toBe(chinese);
});

test.each([
  [0, '1 hour ago'],
  [23 * HOUR, '23 hours ago'],
  [30 * HOUR, 'yesterday'],
  [40 * HOUR, 'June 13, 2026'],
  [100 * DAY, 'March 7'],
  [400 * DAY, 'May 11, 2025'],
])('in the task history a time %d ms back is "%s", given in either unit', (age, label) => {
  expect(formatHistoryTime(NOW - age)).toBe(label);
  expect(formatHistoryTime((NOW - age) / 1000)).toBe(label);
});

test('dates and durations', () => {
  expect(formatDate(0)).toBe('');
  expect(formatDateTime(new Date(2025, 2, 7, 9, 5).getTime())).toBe('2025-3-7 09:05');
  expect(formatDateTime(new Date(2025, 2, 7).getTime(), false)).toBe('March 7, 2025');
  expect([5, 65, 3600].map(formatDuration)).toEqual(['00:05', '01:05', '60:00']);
  expect(isSameUtcDay(Date.UTC(2025, 0, 1), Date.UTC(2025, 0, 1, 23, 59))).toBe(true);
  expect(isSameUtcDay(Date.UTC(2025, 0, 1, 23, 59), Date.UTC(2025, 0, 2))).toBe(false);
});
