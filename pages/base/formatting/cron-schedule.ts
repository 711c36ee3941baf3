import cronstrue from 'cronstrue';
import 'cronstrue/locales/zh_CN';
import dayjs, { type Dayjs } from 'dayjs';
import { getLanguage, isChineseLanguage } from '../language.ts';

/** When a scheduled task runs, as users see and set it. */
export interface CronSchedule {
  /** A custom one is shown, never edited. */
  readonly frequency: 'daily' | 'weekly' | 'custom';
  readonly time?: Dayjs;
  /** "0" is Sunday. */
  readonly weekday?: string;
  readonly readableExpression: string;
}

export const CRON_WEEKDAY_OPTIONS = [
  { value: '1', label: 'weekday_monday' },
  { value: '2', label: 'weekday_tuesday' },
  { value: '3', label: 'weekday_wednesday' },
  { value: '4', label: 'weekday_thursday' },
  { value: '5', label: 'weekday_friday' },
  { value: '6', label: 'weekday_saturday' },
  { value: '0', label: 'weekday_sunday' },
] as const;

/** No clock is changed on it: on a day when one is, some times of day don't exist. */
const PLAIN_DAY = '2001-01-03T00:00';

const DEFAULT_EXPRESSION = '0 8 * * *';
/** Lists, ranges and steps have no single time of day: editing one as such would drop the other runs. */
const PLAIN = /^(\d{1,2}) (\d{1,2}) \* \* (\*|[0-7])$/;

export function parseCronExpression(text: string | null | undefined): CronSchedule {
  const expression = text || DEFAULT_EXPRESSION;
  const custom = { frequency: 'custom', readableExpression: describe(expression) } as const;
  const [, minute, hour, day] = PLAIN.exec(expression.trim().split(/\s+/).join(' ')) ?? [];
  if (!day || Number(minute) > 59 || Number(hour) > 23) return custom;
  const time = dayjs(PLAIN_DAY).hour(Number(hour)).minute(Number(minute));
  if (day === '*') return { frequency: 'daily', time, readableExpression: describe(expression, true) };
  return { ...custom, frequency: 'weekly', time, weekday: day === '7' ? '0' : day };
}

export function buildCronExpression(frequency: 'daily' | 'weekly', time: Dayjs, weekday = '1'): string {
  return `${time.minute()} ${time.hour()} * * ${frequency === 'daily' ? '*' : weekday}`;
}

function describe(expression: string, verbose = false): string {
  try {
    return cronstrue.toString(expression, { verbose, locale: isChineseLanguage(getLanguage()) ? 'zh_CN' : 'en' });
  } catch {
    // Some expressions of the service have no sentence.
    return expression;
  }
}
