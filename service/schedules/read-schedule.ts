/** What somebody wants done again and again: when, as five cron fields, and what. */
export interface ReadSchedule {
  readonly expression: string;
  readonly instruction: string;
}

const DAYS = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];
const CHINESE_DAYS = ['日', '一', '二', '三', '四', '五', '六'];

/** The hour of a part of the day that is named without one. */
const HOURS: Readonly<Record<string, number>> = {
  morning: 8,
  noon: 12,
  afternoon: 14,
  evening: 18,
  night: 21,
  早上: 8,
  上午: 9,
  中午: 12,
  下午: 14,
  晚上: 20,
};

const PART = 'morning|noon|afternoon|evening|night';
const TIME = String.raw`at (\d{1,2})(?::(\d{2}))?(?: ?([ap])\.?m\b\.?| o'clock)?`;
const ENGLISH = new RegExp(
  String.raw`\b(?:(?:on the )?(\d{1,2})(?:st|nd|rd|th) (?:day )?of )?(?:every|each) ` +
    String.raw`(hour|day|weekday|month|${PART}|${DAYS.join('|')})\b(?: (${PART})\b)?(?: ${TIME})?`,
  'i',
);
const CHINESE =
  /每(?:个)?(小时|天|日|工作日|月|周[一二三四五六日天]|星期[一二三四五六日天])(?:\s*(\d{1,2})\s*[日号])?\s*(早上|上午|中午|下午|晚上)?\s*(?:(\d{1,2})\s*(?:点|时|[:：])\s*(半|\d{1,2})?\s*分?)?/;

/** Finds "every morning at 8" or 每天早上 8 点 in an instruction; the rest of it is what is to be done. */
export function readSchedule(text: string): ReadSchedule | undefined {
  const sentence = text.trim().replace(/\b(on the )first\b/i, '$11st');
  const english = ENGLISH.exec(sentence);
  if (english) {
    const [when, date, unit = '', part, hour, minute, half] = english;
    const rest = without(sentence, when);
    const named = unit.toLowerCase();
    return {
      expression: expressionOf(named, { date, part: part?.toLowerCase() ?? named, hour, minute, half }),
      instruction: rest.charAt(0).toUpperCase() + rest.slice(1),
    };
  }
  const chinese = CHINESE.exec(sentence);
  if (!chinese) return undefined;
  const [when, unit = '', date, part, hour, minute] = chinese;
  return {
    expression: expressionOf(unit, { date, part, hour, minute: minute === '半' ? '30' : minute }),
    instruction: without(sentence, when),
  };
}

interface Moment {
  readonly date?: string;
  readonly part?: string;
  readonly hour?: string;
  readonly minute?: string;
  /** "a" or "p", of "am" and "pm". */
  readonly half?: string;
}

function hourOf({ part = '', hour: named, half }: Moment): number {
  const usual = HOURS[part] ?? 8;
  if (named === undefined) return usual;
  const hour = Number(named) % 24;
  const isMidnight = hour === 12 && (half?.toLowerCase() === 'a' || usual >= 18);
  const isLate = hour < 12 && (half?.toLowerCase() === 'p' || usual > 12);
  return isMidnight ? 0 : hour + (isLate ? 12 : 0);
}

function expressionOf(unit: string, moment: Moment): string {
  const { date = '1', minute = '0' } = moment;
  if (unit === 'hour' || unit === '小时') return '0 * * * *';
  const time = `${Number(minute)} ${hourOf(moment)}`;
  if (unit === 'month' || unit === '月') return `${time} ${Number(date)} * *`;
  if (unit === 'weekday' || unit === '工作日') return `${time} * * 1-5`;
  const day = Math.max(DAYS.indexOf(unit), CHINESE_DAYS.indexOf(unit.replace('天', '日').slice(-1)));
  const isWeekly = DAYS.includes(unit) || /^(?:周|星期)/.test(unit);
  return `${time} * * ${isWeekly ? day : '*'}`;
}

const without = (sentence: string, when: string) =>
  sentence
    .replace(when, ' ')
    .replaceAll(/\s+/g, ' ')
    .replace(/^[\s,，、]+|[\s,，、.。]+$/g, '')
    .replace(/ ([,.，。])/g, '$1');
