/** "7:05 pm", "21.30", "2130", "9", "下午3点半", "21h30". */
const TIME =
  /^(?<before>凌晨|早上|上午|中午|下午|晚上|[ap]\.?m\.?)?\s*(?<hours>\d{1,2}?)(?:[:.](?<minutes>\d{2})(?::\d{2})?|\s*[h点时]\s*(?<spoken>半|\d{1,2})?分?|(?<joined>\d{2}))?\s*(?<after>[ap](?:\.?m\.?)?)?$/;

/** The hour from which on each part of the day, known by its first letter, counts. */
const PARTS: Readonly<Record<string, number>> = { a: 0, 凌: 0, 早: 0, 上: 0, 中: 11, 下: 12, p: 12, 晚: 17 };

/** The time of day that somebody typed, in any usual form; nothing for a text that is no time. */
export function readTime(text: string): { readonly hour: number; readonly minute: number } | undefined {
  // Chinese keyboards type wide digits and colons.
  const typed = TIME.exec(text.normalize('NFKC').trim().toLowerCase())?.groups;
  if (!typed) return undefined;
  const { before, hours, minutes, spoken, joined, after } = typed;
  const hour = Number(hours);
  const minute = spoken === '半' ? 30 : Number(minutes ?? spoken ?? joined ?? 0);
  const start = PARTS[(before ?? after ?? '').charAt(0)];
  if (hour > 23 || minute > 59 || (start === 0 && hour > 12)) return undefined;
  if (start === undefined || hour > 12) return { hour, minute };
  // The first hour of that part of the day which a clock face shows so.
  return { hour: (start + ((hour + 12 - (start % 12)) % 12)) % 24, minute };
}
