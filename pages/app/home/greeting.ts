import { t, type TextKey } from '#pages/base/translate.ts';

const DAYTIMES: readonly [fromHour: number, key: TextKey][] = [
  [18, 'evening_greeting'],
  [14, 'afternoon_greeting'],
  [12, 'noon_greeting'],
  [0, 'morning_greeting'],
];

/** What the start screen says at this hour of the day. */
export function greetingAt(hour: number): string {
  const [, key] = DAYTIMES.find(([fromHour]) => hour >= fromHour) ?? [0, 'morning_greeting'];
  return t(key) + t('desktop_cowork_greeting');
}
