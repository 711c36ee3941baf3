import { afterEach, expect, test, vi } from 'vitest';
import { buildCronExpression, parseCronExpression } from './cron-schedule.ts';

test.each([
  ['0 9 * * *', 'daily', '09:00', undefined, '0 9 * * *'],
  ['30 7 * * 3', 'weekly', '07:30', '3', '30 7 * * 3'],
  [' 00  08 * * 7 ', 'weekly', '08:00', '0', '0 8 * * 0'],
  [undefined, 'daily', '08:00', undefined, '0 8 * * *'],
] as const)('%s can be edited as a %s schedule at %s', (text, frequency, time, weekday, rebuilt) => {
  const schedule = parseCronExpression(text);
  expect([schedule.frequency, schedule.weekday]).toEqual([frequency, weekday]);
  expect(schedule.time?.format('HH:mm')).toBe(time);
  expect(schedule.time && buildCronExpression(frequency, schedule.time, schedule.weekday)).toBe(rebuilt);
});

test.each([
  '0 9-17 * * *',
  '0,30 8 * * *',
  '*/15 * * * *',
  '0 9 1 * *',
  '60 9 * * *',
  '0 24 * * *',
  '0 9 * * 1-5',
  'x',
])('%s keeps all its runs: it is shown, not edited', (text) => {
  const { frequency, time, readableExpression } = parseCronExpression(text);
  expect({ frequency, time }).toEqual({ frequency: 'custom' });
  expect(readableExpression).not.toBe('');
});

const { TZ } = process.env;
afterEach(() => {
  vi.useRealTimers();
  if (TZ === undefined) delete process.env.TZ;
  else process.env.TZ = TZ;
});

test('on the day when the clocks go forward 02:30 stays 02:30', () => {
  process.env.TZ = 'America/New_York';
  vi.useFakeTimers({ now: new Date('2026-03-08T12:00:00Z') });
  const { time } = parseCronExpression('30 2 * * *');
  expect(time && buildCronExpression('daily', time)).toBe('30 2 * * *');
});
