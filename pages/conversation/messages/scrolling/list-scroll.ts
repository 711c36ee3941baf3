import { Settler } from './settle.ts';

export type JumpDirection = 'top' | 'bottom';

export interface ScrollState {
  readonly hasOverflow: boolean;
  /** Where the round button leads. */
  readonly direction: JumpDirection;
}

interface ListParts {
  readonly list: HTMLElement;
  readonly content: HTMLElement;
  /** The empty block below the content. */
  readonly space: HTMLElement;
}

/** How far below the upper edge a sent message stands, and how much of a long one is in view: its last lines. */
const SENT_TOP = 16;
const MOST_OF_SENT = 180;
const SCROLL_THRESHOLD = 10;
/** The round button and the space below it. */
const BUTTON_HEIGHT = 44;
const BOTTOM_PADDING_BASE = 80;
/** In a low window the space takes no more of the list than that. */
const MOST_OF_LIST = 1 / 6;
const SCROLLBAR_HIDE_DELAY = 600;
const SCROLL_THROTTLE_TIME = 300;
/** Older messages are asked for when no more than this is left above. */
const OLDER_THRESHOLD = 400;
/** For this time a chat that was just opened stays at its end, also while the agent writes. */
const OPENING_TIME = 2000;
/** Small things below the content come and go: the sent message keeps its place meanwhile. */
const SLACK = 64;

/** Where a row is looked for below the upper edge. The first place can lie between two rows, or above all. */
const MARK_DEPTHS = [40, 80, 120];

/** A row, and where it stood in the window. */
interface Mark {
  readonly row: Element;
  readonly top: number;
}
const topOf = (row: Element) => row.getBoundingClientRect().top;

/** An answer that grew within this time still grows. */
const GROWING_TIME = 2000;
const UPWARD_KEYS = ['ArrowUp', 'PageUp', 'Home'];

/** What decides where the list stands. */
type Mode =
  /** The chat was just opened, or the agent asks for something: the end is in view while things find their height. */
  | 'shown end'
  /** The user has sent a message, and it stands near the top. */
  | 'sent message'
  /** The user went to the end, and stays there. */
  | 'followed end'
  /** The user has moved the list. */
  | 'place of the user';

/** Whether somebody begins to move away from the end: upwards, or by the scroll bar. */
function leavesEnd(event: Event): boolean {
  if (event instanceof WheelEvent) return event.deltaY < 0;
  if (event instanceof KeyboardEvent) return UPWARD_KEYS.includes(event.key);
  return event.target === event.currentTarget;
}

/**
 * Moves the list of messages. It follows a text that streams in only for a user who went to the end, until they scroll
 * up; otherwise what they have before them stays where it is. The browser keeps it there when something above changes.
 */
export class ListScroll {
  readonly #parts: ListParts;
  readonly #onState: (state: ScrollState) => void;
  readonly #onNearTop: () => void;
  readonly #isAnswering: () => boolean;
  readonly #settler = new Settler();
  readonly #observer = new ResizeObserver(() => this.#resized());
  #state: ScrollState = { hasOverflow: false, direction: 'bottom' };
  /** A row in view, and where it stood in the window when the user last scrolled. */
  #mark?: Mark;
  #hideTimer?: ReturnType<typeof setTimeout>;
  #lookTimer?: ReturnType<typeof setTimeout>;
  #mode: Mode = 'shown end';
  #shownAt = 0;
  /** Below a sent message there is room for its answer, wherever the user goes. */
  #hasSent = false;
  #sent?: Element;
  /** The position at which the sent message was to stand when the list last went there. */
  #aimedAt?: number;
  #isAtEnd = false;
  #height = 0;
  #grownAt = -GROWING_TIME;
  /** The first row, and its place in the content. */
  #first?: { readonly row: Element; readonly place: number };

  constructor(
    parts: ListParts,
    onState: (state: ScrollState) => void,
    onNearTop: () => void,
    isAnswering: () => boolean,
  ) {
    this.#parts = parts;
    this.#onState = onState;
    this.#onNearTop = onNearTop;
    this.#isAnswering = isAnswering;
    const { list, content } = parts;
    this.#observer.observe(content);
    this.#observer.observe(list);
    list.addEventListener('scroll', this.#scrolled, { passive: true });
    for (const name of ['wheel', 'pointerdown', 'keydown']) list.addEventListener(name, this.#letGo, { passive: true });
  }

  stop(): void {
    const { list } = this.#parts;
    this.#observer.disconnect();
    this.#settler.cancel();
    clearTimeout(this.#hideTimer);
    clearTimeout(this.#lookTimer);
    list.removeEventListener('scroll', this.#scrolled);
    for (const name of ['wheel', 'pointerdown', 'keydown']) list.removeEventListener(name, this.#letGo);
  }

  /** Another chat is shown, from its end. */
  showEnd(): void {
    this.#hasSent = false;
    this.#parts.space.style.height = `${this.#bottomPadding()}px`;
    this.#holdEnd('instant');
  }

  /** The agent waits for the user: why stands at the end. A user who has gone elsewhere stays there. */
  showRequest(): void {
    if (this.#mode === 'shown end' || this.#mode === 'sent message') this.#holdEnd(smooth());
  }

  #holdEnd(behavior: ScrollBehavior): void {
    this.#mode = 'shown end';
    this.#shownAt = performance.now();
    this.#goToEnd(behavior);
  }

  /** The user has sent a message: it rises near the top, so that the answer can grow beneath it. */
  raiseSent(): void {
    const { list } = this.#parts;
    this.#mode = 'sent message';
    this.#hasSent = true;
    this.#sent = undefined;
    this.#aimedAt = undefined;
    this.#settler.run(list, () => {
      this.#fitSpace();
      this.#aim();
    });
  }

  #hasTargetMoved(): boolean {
    return Math.abs((this.#sentTarget() ?? NaN) - (this.#aimedAt ?? NaN)) > 1;
  }

  #aim(): void {
    this.#aimedAt = this.#sentTarget();
    if (this.#aimedAt !== undefined) this.#parts.list.scrollTo({ top: this.#aimedAt, behavior: smooth() });
  }

  jump(direction: JumpDirection): void {
    const { list } = this.#parts;
    if (direction === 'top') {
      this.#leave();
      list.scrollTo({ top: 0, behavior: smooth() });
    } else {
      this.#mode = 'followed end';
      this.#settler.run(list, () => this.#goToEnd(smooth()));
    }
  }

  readonly #letGo = (event: Event) => {
    if (this.#mode !== 'followed end' || leavesEnd(event)) this.#leave();
  };

  /** The list stays where the user moves it. */
  #leave(): void {
    this.#settler.cancel();
    // The text has moved the rows until now; what counts is where the user moves them.
    if (this.#mode !== 'place of the user') this.#mark = this.#markRow();
    this.#mode = 'place of the user';
  }

  /** Something has found its height below. */
  #stayAtEnd(): void {
    const isOpening = performance.now() - this.#shownAt < OPENING_TIME;
    // Pictures and diagrams may take long to find their height. A text that the agent writes is not followed.
    if (this.#mode === 'shown end' && !isOpening && this.#isAnswering()) this.#leave();
    if (this.#mode === 'shown end' || this.#mode === 'followed end') this.#goToEnd('instant');
  }

  #goToEnd(behavior: ScrollBehavior): void {
    const { list } = this.#parts;
    const end = list.scrollHeight - list.clientHeight;
    if (end - list.scrollTop > (behavior === 'instant' ? 0 : SCROLL_THRESHOLD)) list.scrollTo({ top: end, behavior });
  }

  /** The position at which the newest message of the user stands near the top. */
  #sentTarget(): number | undefined {
    const { list } = this.#parts;
    // The row is a new one when the service has given the message its id.
    if (!this.#sent?.isConnected) this.#sent = [...list.querySelectorAll('[data-sent]')].at(-1);
    if (!this.#sent) return undefined;
    const { top, bottom } = this.#sent.getBoundingClientRect();
    const target = Math.max(top - SENT_TOP, bottom - MOST_OF_SENT) - list.getBoundingClientRect().top;
    return Math.max(0, target + list.scrollTop);
  }

  /** Leaves as much room below as the sent message needs to stand near the top; the answer fills it. */
  #fitSpace(): void {
    const { list, content, space } = this.#parts;
    const target = this.#hasSent ? this.#sentTarget() : undefined;
    if (target === undefined) return;
    const end = content.getBoundingClientRect().bottom - list.getBoundingClientRect().top + list.scrollTop;
    const missing = target > 0 ? target + list.clientHeight + SLACK - end : 0;
    space.style.height = `${Math.max(this.#bottomPadding(), missing)}px`;
  }

  #bottomPadding(): number {
    return Math.min(BOTTOM_PADDING_BASE, this.#parts.list.clientHeight * MOST_OF_LIST);
  }

  /** Rows were put in front: the browser keeps what is in view, but not at the very top. */
  #keepPlaceAtTop(): void {
    const { list, content } = this.#parts;
    const [head, second] = content.children;
    const row = [head, second].find((element) => element?.matches('[data-msg-id]'));
    const known = this.#first;
    const placeOf = (element: Element) => topOf(element) - topOf(content);
    if (known?.row.isConnected && known.row !== row && list.scrollTop === 0) {
      list.scrollTop = placeOf(known.row) - known.place;
    }
    this.#first = row ? { row, place: placeOf(row) } : undefined;
  }

  #resized(): void {
    this.#keepPlaceAtTop();
    this.#fitSpace();
    this.#stayAtEnd();
    // What comes in above a sent message moves its place, also while the list is on its way there.
    if (this.#mode === 'sent message' && this.#hasTargetMoved()) this.#aim();
    const { list, content } = this.#parts;
    const height = content.offsetHeight;
    if (height > this.#height) this.#grownAt = performance.now();
    this.#height = height;
    const hasOverflow = list.scrollHeight > list.clientHeight;
    const wasAtEnd = this.#isAtEnd;
    this.#isAtEnd = this.#showsEnd();
    // An answer that grows out of the window leaves something to go to.
    const isTurned = this.#isAtEnd !== wasAtEnd;
    this.#tell({ hasOverflow, ...(isTurned && { direction: wasAtEnd ? 'bottom' : 'top' }) });
  }

  /** The room that is left for an answer is no part of the chat. What stands behind the round button isn't seen. */
  #showsEnd(): boolean {
    const { list, content } = this.#parts;
    const seenTo = list.getBoundingClientRect().bottom - BUTTON_HEIGHT;
    return this.#isAtRest() || content.getBoundingClientRect().bottom <= seenTo;
  }

  /** It cannot go further down. */
  #isAtRest(): boolean {
    const { scrollTop, scrollHeight, clientHeight } = this.#parts.list;
    return scrollHeight - clientHeight - scrollTop <= SCROLL_THRESHOLD;
  }

  readonly #scrolled = () => {
    const { list } = this.#parts;
    list.classList.remove('visual-scrollbar-hide');
    clearTimeout(this.#hideTimer);
    this.#hideTimer = setTimeout(() => list.classList.add('visual-scrollbar-hide'), SCROLLBAR_HIDE_DELAY);
    this.#lookTimer ??= setTimeout(() => {
      this.#lookTimer = undefined;
      this.#look();
    }, SCROLL_THROTTLE_TIME);
  };

  #look(): void {
    const { list } = this.#parts;
    const { scrollTop, scrollHeight, clientHeight } = list;
    const moved = this.#movement();
    const isUp = moved > 0;
    this.#isAtEnd = this.#showsEnd();
    const isAtRest = this.#isAtRest();
    // Late pictures above move rows down as well, while the list stays at its end.
    if (this.#mode === 'followed end' && isUp && !isAtRest) this.#mode = 'place of the user';
    // After a turn of the wheel upwards the list is still at its end until a busy machine has moved it.
    if (this.#mode === 'place of the user' && moved < 0 && isAtRest) this.#mode = 'followed end';
    const isGrowing = performance.now() - this.#grownAt < GROWING_TIME;
    const leadsUp = isUp && !isGrowing ? scrollTop > 0 : this.#isAtEnd;
    this.#tell({ hasOverflow: scrollHeight > clientHeight, direction: leadsUp ? 'top' : 'bottom' });
    if (isUp && scrollTop < OLDER_THRESHOLD) this.#onNearTop();
  }

  /**
   * How far the text has moved down in the window since the last look. Rows that come in above change the position as
   * well: what counts is how a row has moved.
   */
  #movement(): number {
    const known = this.#mark;
    this.#mark = this.#markRow() ?? known;
    return known?.row.isConnected ? topOf(known.row) - known.top : 0;
  }

  #markRow(): Mark | undefined {
    const { left, top, width } = this.#parts.list.getBoundingClientRect();
    for (const depth of MARK_DEPTHS) {
      const seen = document.elementsFromPoint(left + width / 2, top + depth);
      const row = seen.find((element) => element.matches('[data-msg-id]'));
      if (row) return { row, top: topOf(row) };
    }
    return undefined;
  }

  #tell(change: Partial<ScrollState>): void {
    const state = { ...this.#state, ...change };
    if (state.hasOverflow === this.#state.hasOverflow && state.direction === this.#state.direction) return;
    this.#state = state;
    this.#onState(state);
  }
}

const smooth = (): ScrollBehavior => (matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth');
