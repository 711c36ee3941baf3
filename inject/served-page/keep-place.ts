import type { ServedPageChange, ServedPageMessage } from '#contract/frames/served-page.ts';

/** Runs in a page that the agent may write anew while somebody reads it: what was in view stays there. */
export function keepPlace() {
  /** Where a box stands below the root of the page, and how far it is scrolled. */
  type Place = readonly [path: readonly number[], left: number, top: number];
  const MARK = 'served-page:';
  const PATIENCE = 3000;

  const pathOf = (element: Element): readonly number[] => {
    const { parentElement: parent } = element;
    return parent ? [...pathOf(parent), [...parent.children].indexOf(element)] : [];
  };
  const find = (path: readonly number[]) =>
    path.reduce<Element | undefined>((box, index) => box?.children[index], document.documentElement);

  /** Scripts may still draw what was in view. */
  const scroll = (places: readonly Place[]) => {
    const end = performance.now() + PATIENCE;
    let isTaken = false;
    for (const name of ['wheel', 'pointerdown', 'keydown'])
      addEventListener(name, () => (isTaken = true), { capture: true, once: true });
    const go = () => {
      if (isTaken) return;
      const missed = places.filter(([path, left, top]) => {
        const box = find(path);
        box?.scrollTo({ left, top, behavior: 'instant' });
        return !box || box.scrollTop < top - 1;
      });
      if (missed.length > 0 && performance.now() < end) requestAnimationFrame(go);
    };
    go();
  };

  // The name of its window is all that a page in a sandbox keeps.
  const { name } = window;
  if (name.startsWith(MARK)) {
    const kept = JSON.parse(name.slice(MARK.length)) as { readonly name: string; readonly places: readonly Place[] };
    window.name = kept.name;
    scroll(kept.places);
  }
  addEventListener('message', (event: MessageEvent<ServedPageChange | undefined>) => {
    if (event.source !== parent || event.data?.type !== 'served-page:changed') return;
    event.stopImmediatePropagation();
    const places = [...document.querySelectorAll('*')]
      .filter(({ scrollLeft, scrollTop }) => scrollLeft > 0 || scrollTop > 0)
      .map((box): Place => [pathOf(box), box.scrollLeft, box.scrollTop]);
    window.name = MARK + JSON.stringify({ name: window.name, places });
    parent.postMessage({ type: 'served-page:reloads' } satisfies ServedPageMessage, '*');
    location.reload();
  });
}
