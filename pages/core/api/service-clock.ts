let ahead = 0;

/** Every answer says what time it is there. In whole seconds, and a moment ago: so the time is never too late. */
export function noteServiceTime(date: string | undefined): void {
  const time = Date.parse(date ?? '');
  if (time) ahead = time - Date.now();
}

/** A time of this machine, by the clock of the service. */
export const toServiceTime = (time: number): number => time + ahead;
