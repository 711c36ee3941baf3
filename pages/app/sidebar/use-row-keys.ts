import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';

/**
 * Makes a list of rows one Tab stop: up and down lead from row to row, right to the row's menu and left back. The row that
 * Tab leads to must be drawn, wherever the list is scrolled to; it is also the one that is being renamed.
 */
export function useRowKeys(ids: readonly number[], startId: number | undefined) {
  const list = useRef<HTMLUListElement>(null);
  const [reachedId, setReachedId] = useState<number>();
  const isThere = reachedId !== undefined && ids.includes(reachedId);
  const tabStop = isThere ? reachedId : (startId ?? ids[0]);

  const reach = useEffectEvent(({ target }: FocusEvent) => {
    const row = (target as Element).closest('li');
    setReachedId(ids[Number(row?.ariaPosInSet) - 1]);
  });
  const move = useEffectEvent((event: KeyboardEvent) => {
    const target = event.target as Element;
    if (target.matches('input')) return;
    const buttons = target.closest('li')?.querySelectorAll('button');
    const beside = { ArrowLeft: buttons?.[0], ArrowRight: buttons?.[1] }[event.key];
    const place = ids.indexOf(tabStop ?? 0);
    const next = { ArrowUp: place - 1, ArrowDown: place + 1, Home: 0, End: ids.length - 1 }[event.key];
    if (!beside && next === undefined) return;
    event.preventDefault();
    beside?.focus();
    const nextId = ids[next ?? -1];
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
