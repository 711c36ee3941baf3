const MS_PER_CHARACTER = 5;
/** However much text has come: this long after its arrival it stands on the screen. */
const LONGEST_WAIT_MS = 2000;

/** How far a growing text is shown: steadily, and faster while more is waiting than the steady pace can catch up with. */
export class TypingPace {
  #position: number;
  #time: number;
  /** Characters shown each millisecond beside the steady ones, until nothing waits. */
  #extra = 0;

  constructor(position: number, time: number) {
    this.#position = position;
    this.#time = time;
  }

  /** The number of characters that are due by now. */
  advance(length: number, time: number): number {
    const waiting = length - this.#position;
    if (waiting > LONGEST_WAIT_MS / MS_PER_CHARACTER) this.#extra = Math.max(this.#extra, waiting / LONGEST_WAIT_MS);
    const due = this.#position + (time - this.#time) * (1 / MS_PER_CHARACTER + this.#extra);
    this.#time = time;
    this.#position = Math.min(due, length);
    if (this.#position === length) this.#extra = 0;
    return Math.floor(this.#position);
  }
}

/** The place itself, or that behind a sign which it would cut: half of an emoji shows as a box. */
export const afterWholeSign = (text: string, place: number): number =>
  place > 0 && /^[\uDC00-\uDFFF]/.test(text.charAt(place)) ? place + 1 : place;
