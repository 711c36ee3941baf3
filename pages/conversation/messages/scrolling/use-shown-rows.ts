import { useEffect, useState } from 'react';
import type { MessageNode } from '#pages/content/steps/message-tree.ts';

/** More than fit into a window. */
const FIRST_ROWS = 24;
const ROWS_AT_ONCE = 8;

interface Shown {
  readonly chatId: number;
  /** The first row that is drawn. */
  readonly firstId?: number;
  readonly count: number;
}

/** The newest rows at once, those above them little by little while the page has nothing else to do. */
export function useShownRows(chatId: number, rows: readonly MessageNode[]): readonly MessageNode[] {
  const [shown, setShown] = useState<Shown>({ chatId, count: 0 });
  const known = shown.chatId === chatId ? shown : undefined;
  const place = known ? rows.findIndex(({ msg_id: id }) => id === known.firstId) : -1;
  // An older message that has just come can take the first row in among its steps.
  const first = place < 0 ? Math.max(0, rows.length - Math.max(FIRST_ROWS, known?.count ?? 0)) : place;
  const firstId = rows[first]?.msg_id;
  const count = rows.length - first;
  if (!known || known.firstId !== firstId || known.count !== count) setShown({ chatId, firstId, count });

  const nextId = first > 0 ? rows[Math.max(0, first - ROWS_AT_ONCE)]?.msg_id : undefined;
  useEffect(() => {
    if (nextId === undefined) return undefined;
    const request = requestIdleCallback(() => setShown((now) => ({ ...now, firstId: nextId })), { timeout: 500 });
    return () => cancelIdleCallback(request);
  }, [chatId, nextId]);
  return first === 0 ? rows : rows.slice(first);
}
