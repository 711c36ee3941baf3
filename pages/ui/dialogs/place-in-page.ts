const CONTROL = 'button:not([disabled]), a[href], input:not([disabled])';

const controlsIn = (box: Element) => [...box.querySelectorAll<HTMLElement>(CONTROL)];
const isUsable = (control: HTMLElement | undefined) => Boolean(control?.checkVisibility());

/**
 * Remembers where a control stands. When it is gone, the answer finds who goes on from there: the same control of the row
 * that took the place of its own, or the nearest one that is left.
 */
export function rememberPlace(control: Element): () => HTMLElement | undefined {
  const steps: { readonly box: Element; readonly parent: Element; readonly index: number }[] = [];
  for (let box = control; box.parentElement; box = box.parentElement) {
    steps.push({ box, parent: box.parentElement, index: [...box.parentElement.children].indexOf(box) });
  }
  return () => {
    const gone = steps.find(({ parent }) => parent.isConnected);
    if (!gone) return undefined;
    const { box, parent, index } = gone;
    const column = controlsIn(box).indexOf(control as HTMLElement);
    const rows = [...parent.children];
    for (const row of [rows[index], ...rows.slice(0, index).toReversed()]) {
      const controls = row ? controlsIn(row) : [];
      const next = isUsable(controls[column]) ? controls[column] : controls.find(isUsable);
      if (next) return next;
    }
    for (let around: Element | null = parent; around; around = around.parentElement) {
      const nearest = controlsIn(around).find(isUsable);
      if (nearest) return nearest;
    }
    return undefined;
  };
}
