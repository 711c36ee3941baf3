import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';

/**
 * Makes a list of rows one Tab stop: up and down lead from row to row, left and right to the other buttons of the row. The
 * row that Tab leads to must be drawn, wherever the list is scrolled to; it is also the one that is being renamed. Each
 * row is an `li` with its `aria-posinset`, and the first button of only that row has the `tabIndex` 0.
 */
export function useRowKeys(ids: readonly number[], startId?: number) {
  const list = useRef<HTMLUListElement>(null);
  const [reachedId, setReachedId] = useState<number>();
  const isThere = reachedId !== undefined && ids.includes(reachedId);
  const tabStop = isThere ? reachedId : (startId ?? ids[0]);

  const reach = useEffectEvent(({ target }: FocusEvent) => {
    const row = (target as Element).closest('li');
    setReachedId(ids[Number(row?.ariaPosInSet) - 1]);
  });
  const move = useEffectEvent((event: KeyboardEvent) => {
    const target = event.target as HTMLElement;
    if (target.matches('input')) return;
    const buttons = [...(target.closest('li')?.querySelectorAll('button') ?? [])];
    const column = buttons.indexOf(target as HTMLButtonElement);
    const beside = { ArrowLeft: buttons[column - 1], ArrowRight: buttons[column + 1] }[event.key];
    const place = ids.indexOf(tabStop ?? 0);
    const next = { ArrowUp: place - 1, ArrowDown: place + 1, Home: 0, End: ids.length - 1 }[event.key];
    const nextId = ids[next ?? -1];
    if (!beside && nextId === undefined) return;
    event.preventDefault();
    beside?.focus();
    if (nextId === undefined) return;
    flushSync(() => setReachedId(nextId));
    list.current?.querySelector<HTMLElement>('[tabindex="0"]')?.focus();
  });

  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    list.current?.addEventListener('focusin', (event) => reach(event), { signal });
    list.current?.addEventListener('keydown', (event) => move(event), { signal });
    return () => listening.abort();
  }, []);

  return { list, tabStop };
}
