import type { Point } from '#contract/bridge/browser.ts';

/** Where a press reaches an element. Without a point there is no use in pressing, and `obstacle` says why if it matters. */
export interface Aim {
  readonly point?: Point;
  readonly obstacle?: string;
}

export interface Aiming {
  /** Brings an element into view, if it has to. */
  readonly aimAt: (selector: string) => Aim;
  /** Likewise, for a pointer that presses nothing. */
  readonly hoverAt: (selector: string) => Aim;
  /** The selector of what would open on the user's screen if it were pressed at a point. */
  readonly pickerAt: (point: Point) => string | null;
  /** Notes the link or button at a point, before the pointer comes there. */
  readonly noteTarget: (point: Point) => void;
  /**
   * Where that can be pressed now that the pointer is there, or what was aimed at by its selector: it may have moved, and
   * something else may have come up over it.
   */
  readonly aimAgain: (point: Point, selector?: string) => Aim;
  /** In the page's own pixels. */
  readonly centerOf: (selector: string) => Point;
  /** Moves what somebody would read on in: of the areas in the middle the largest. */
  readonly scroll: (x: number, y: number) => void;
  /** Notes how everything under a point stands before the wheel turns there. */
  readonly watchWheel: (point: Point) => void;
  /** Whether the wheel has moved something, or the page has made something else of it. */
  readonly hasTurned: () => boolean;
}

export function defineAiming() {
  /** These open on the user's screen when they are pressed. An option is drawn only there. */
  const OPENS_WINDOW = 'select, option, input[type=color]';
  const PICKERS = 'select:not([multiple], [size]), input[type=color]';
  /** Inside something larger, a press on them does another thing. */
  const OF_ITS_OWN =
    'a[href], button, label, summary, [role=button], [role=link], input[type=checkbox], input[type=radio]';
  const PLACES = [0.5, 0.2, 0.8].flatMap((down) => [0.5, 0.2, 0.8].map((right) => [right, down] as const));
  const { find, plain, documentIn, boxesOf, boxOf, originIn, selectorOf } = globalThis.agentPage;

  /** What lies there, also inside web components and frames of the same site. */
  function elementAt({ x, y }: Point): Element | null {
    let found: Element | null = null;
    let [left, top] = [0, 0];
    for (let root: DocumentOrShadowRoot | null = document; root;) {
      const next: Element | null = root.elementFromPoint(x - left, y - top);
      if (!next || next === found) break;
      found = next;
      const inner = documentIn(found);
      if (inner) ({ x: left, y: top } = originIn(found));
      root = plain(found).shadowRoot ?? inner;
    }
    return found;
  }

  /** What an element is drawn in. */
  function holderOf(element: Element): Element | null {
    const { assignedSlot, parentElement, parentNode: root } = plain(element);
    const frame = () => (root as Document | null)?.defaultView?.frameElement ?? null;
    return assignedSlot ?? parentElement ?? (root as ShadowRoot | null)?.host ?? frame();
  }

  /** A press on `found` also reaches what holds it, and the field that a label names. */
  function reaches(found: Element | null, element: Element, isOwn: boolean): boolean {
    for (let at = found; at; at = holderOf(at)) {
      if (at === element || (at as HTMLLabelElement).control === element) return true;
      if (isOwn && plain(at).matches(OF_ITS_OWN)) return false;
    }
    return false;
  }

  function pointOn(element: Element): Point | undefined {
    const boxes = boxesOf(element).filter(({ width, height }) => width && height);
    const points = boxes
      .flatMap(({ x, y, width, height }) =>
        PLACES.map(([right, down]) => ({ x: x + width * right, y: y + height * down })),
      )
      .filter(({ x, y }) => x >= 0 && y >= 0);
    const find = (isOwn: boolean) => points.find((point) => reaches(elementAt(point), element, isOwn));
    return find(true) ?? find(false);
  }

  function describeObstacle(element: Element): string {
    const found = boxOf(element).width ? elementAt(centerOfBox(element)) : null;
    if (!found || plain(found).contains(element)) return 'It cannot be pressed where it lies on the page';
    const text = (found as HTMLElement).innerText?.trim().replace(/\s+/g, ' ').slice(0, 60);
    return `${selectorOf(found)}${text ? ` ("${text}")` : ''} lies over it`;
  }

  let target: Element | null = null;
  function aimAt(selector: string): Aim {
    return plain(find(selector)).matches(`${OPENS_WINDOW}, :disabled`) ? {} : hoverAt(selector);
  }

  function hoverAt(selector: string): Aim {
    const element = find(selector);
    target = element;
    const point = pointOn(element);
    if (point) return { point };
    plain(element).scrollIntoView({ behavior: 'instant', block: 'center', inline: 'center' });
    const found = pointOn(element);
    return found ? { point: found } : { obstacle: describeObstacle(element) };
  }

  function pickerAt(point: Point): string | null {
    const found = elementAt(point);
    return found && plain(found).matches(PICKERS) ? selectorOf(found) : null;
  }

  function noteTarget(point: Point) {
    target = elementAt(point);
    while (target && !plain(target).matches(OF_ITS_OWN)) target = holderOf(target);
  }

  function aimAgain(point: Point, selector?: string): Aim {
    if (!target?.isConnected) return selector ? aimAt(selector) : { point }; // the page has drawn it anew
    if (reaches(elementAt(point), target, true)) return { point };
    const next = pointOn(target);
    if (next) return { point: next };
    const obstacle = describeObstacle(target);
    return selector ? { obstacle } : { point, obstacle };
  }

  function centerOfBox(element: Element): Point {
    const { x, y, width, height } = boxOf(element);
    return { x: x + width / 2, y: y + height / 2 };
  }

  function canScroll(area: Element, isSideways: boolean): boolean {
    const { clientWidth, clientHeight, scrollWidth, scrollHeight, ownerDocument: owner } = plain(area);
    if (isSideways ? scrollWidth <= clientWidth : scrollHeight <= clientHeight) return false;
    const overflowOf = (element: Element) => getComputedStyle(element)[isSideways ? 'overflowX' : 'overflowY'];
    if (area !== owner.scrollingElement) return /auto|scroll/.test(overflowOf(area));
    return ![owner.documentElement, owner.body].some((element) => /hidden|clip/.test(overflowOf(element)));
  }

  function holdersAt(point: Point): Element[] {
    const holders: Element[] = [];
    for (let at = elementAt(point); at; at = holderOf(at)) holders.push(at);
    return holders;
  }

  let hasTurned = () => true;
  function watchWheel(point: Point) {
    const holders = holdersAt(point);
    const readOffsets = () => holders.map(({ scrollLeft, scrollTop }) => `${scrollLeft} ${scrollTop}`).join();
    const before = readOffsets();
    // In a frame of another site the wheel turns unheard.
    let isUsed = true;
    const note = (event: WheelEvent) => (isUsed = event.defaultPrevented);
    addEventListener('wheel', note, { once: true, passive: true });
    hasTurned = () => isUsed || readOffsets() !== before;
  }

  function scroll(x: number, y: number) {
    const findLong = (elements: readonly Element[]) => elements.filter((area) => canScroll(area, x !== 0));
    const long = findLong(holdersAt({ x: innerWidth / 2, y: innerHeight / 2 }));
    const sizeOf = ({ clientWidth: width, clientHeight: height }: Element) =>
      Math.min(width, innerWidth) * Math.min(height, innerHeight);
    const largest = (long.length ? long : findLong([...document.querySelectorAll('*')])).sort(
      (a, b) => sizeOf(b) - sizeOf(a),
    );
    // A page that is a little too long for its window scrolls, too, around the area that holds all of it.
    for (const area of largest.filter((one) => sizeOf(one) >= sizeOf(largest[0]!) / 2)) {
      const before = area.scrollLeft + area.scrollTop;
      area.scrollBy({ left: x, top: y, behavior: 'instant' });
      if (area.scrollLeft + area.scrollTop !== before) return;
    }
    throw new Error(largest.length ? 'Nothing moved: it ends here' : 'There is nothing to scroll');
  }

  globalThis.agentPage = {
    ...globalThis.agentPage,
    aimAt,
    hoverAt,
    pickerAt,
    noteTarget,
    aimAgain,
    centerOf: (selector) => centerOfBox(find(selector)),
    scroll,
    watchWheel,
    hasTurned: () => hasTurned(),
  };
}
