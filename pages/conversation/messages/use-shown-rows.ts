import { useEffect, useState } from 'react';
import type { MessageNode } from '#pages/content/steps/message-tree.ts';

/** More than fit into a window. */
const FIRST_ROWS = 24;
const ROWS_AT_ONCE = 8;

/** The newest rows at once, those above them little by little while the page has nothing else to do. */
export function useShownRows(chatId: number, rows: readonly MessageNode[]): readonly MessageNode[] {
  const [shown, setShown] = useState<{ chatId: number; firstId?: number }>({ chatId });
  const known = shown.chatId === chatId ? rows.findIndex(({ msg_id: id }) => id === shown.firstId) : -1;
  const first = known < 0 ? Math.max(0, rows.length - FIRST_ROWS) : known;
  const firstId = rows[first]?.msg_id;
  if (shown.chatId !== chatId || shown.firstId !== firstId) setShown({ chatId, firstId });

  const nextId = first > 0 ? rows[Math.max(0, first - ROWS_AT_ONCE)]?.msg_id : undefined;
  useEffect(() => {
    if (nextId === undefined) return undefined;
    const request = requestIdleCallback(() => setShown({ chatId, firstId: nextId }), { timeout: 500 });
    return () => cancelIdleCallback(request);
  }, [chatId, nextId]);
  return first === 0 ? rows : rows.slice(first);
}
