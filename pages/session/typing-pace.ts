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
  advance(text: string, time: number): number {
    const waiting = text.length - this.#position;
    if (waiting > LONGEST_WAIT_MS / MS_PER_CHARACTER) this.#extra = Math.max(this.#extra, waiting / LONGEST_WAIT_MS);
    const due = this.#position + (time - this.#time) * (1 / MS_PER_CHARACTER + this.#extra);
    this.#time = time;
    this.#position = Math.min(due, text.length);
    if (this.#position === text.length) this.#extra = 0;
    const shown = Math.floor(this.#position);
    return isInsidePair(text, shown) ? shown + 1 : shown;
  }
}

/** Half of a sign outside the basic plane, such as an emoji, would show as a box. */
const isInsidePair = (text: string, position: number) => /^[\uDC00-\uDFFF]/.test(text.charAt(position)) && position > 0;
