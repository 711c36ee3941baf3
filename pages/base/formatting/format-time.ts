import dayjs from 'dayjs';
import { getLanguage, isChineseLanguage } from '../language.ts';
import { t } from '../translate.ts';

/** Milliseconds, or a date as text. */
type Time = number | string;

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** A date in the language of the page; nothing for a missing time. */
export function formatDate(
  time: Time | undefined,
  { zhFormat = 'YYYY.M.D', enFormat = 'MMM D, YYYY' }: { zhFormat?: string; enFormat?: string } = {},
): string {
  if (!time) return '';
  const isChinese = isChineseLanguage(getLanguage());
  return dayjs(time)
    .locale(isChinese ? dayjs.locale() : 'en')
    .format(isChinese ? zhFormat : enFormat);
}

const ago = (count: number, unit: Intl.RelativeTimeFormatUnit): string =>
  new Intl.RelativeTimeFormat(getLanguage()).format(-Math.floor(count), unit);

/** "5 minutes ago"; a time more than a year back is given as its date. */
export function formatRelativeTime(time: Time): string {
  const age = Date.now() - dayjs(time).valueOf();
  if (age < MINUTE) return t('just_now');
  if (age < HOUR) return ago(age / MINUTE, 'minute');
  if (age < DAY) return ago(age / HOUR, 'hour');
  if (age < 7 * DAY) return ago(age / DAY, 'day');
  if (age < 30 * DAY) return ago(age / (7 * DAY), 'week');
  if (age < 365 * DAY) return ago(age / (30 * DAY), 'month');
  return formatDate(time);
}

/** The label of a task in the search list. The service gives some times in seconds and some in milliseconds. */
export function formatHistoryTime(time: number): string {
  const moment = dayjs(time > 1e10 ? time : time * 1000);
  const now = dayjs();
  const hours = Math.floor(now.diff(moment) / HOUR);
  if (hours < 24) return ago(Math.max(1, hours), 'hour');
  if (moment.isSame(now.subtract(1, 'day'), 'day')) return t('yesterday');
  return moment.isSame(now, 'year') && hours >= 48
    ? formatDate(moment.valueOf(), { zhFormat: 'M月D日', enFormat: 'MMMM D' })
    : formatDate(moment.valueOf(), { zhFormat: 'YYYY年M月D日', enFormat: 'MMMM D, YYYY' });
}

/** "2025-3-7 09:05", or "March 7, 2025" without the time, in both languages. */
export function formatDateTime(time: Time, withTime = true): string {
  return dayjs(time)
    .locale('en')
    .format(withTime ? 'YYYY-M-D HH:mm' : 'MMMM D, YYYY');
}

/** Minutes and seconds; an hour is "60:00". */
export function formatDuration(seconds: number): string {
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

export function isSameUtcDay(a: number, b: number): boolean {
  return Math.floor(a / DAY) === Math.floor(b / DAY);
}
