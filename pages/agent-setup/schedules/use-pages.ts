import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { accepted, type Answer } from '#pages/core/api/agent-operation.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { useLoadAtEnd } from '#pages/ui/use-load-at-end.ts';
import { useReturnToPage } from '#pages/ui/use-return-to-page.ts';
import { SCHEDULE_LIMITS } from './schedule-limits.ts';

type Request = { cursor?: string; limit: number };
type Paged = Answer<{ has_more: boolean; next_cursor: string }>;

interface Listed<Row> {
  readonly rows: readonly Row[];
  /** Where the next page begins; nothing after the last one. */
  readonly next?: string;
}
interface Pages<Row> extends Listed<Row> {
  readonly state: 'loading' | 'ready' | 'failed';
}

/**
 * An endless list of the service, for as long as the component is there. What is listed stays when a further page fails;
 * `retry` goes on from there. Whoever comes back to the page sees what is new.
 */
export function usePages<Row, Body extends Paged>(
  ask: (page: Request, quietly: RequestOptions) => Promise<Body>,
  rowsOf: (answer: Body) => readonly Row[],
) {
  const [pages, setPages] = useState<Pages<Row>>({ state: 'loading', rows: [] });
  const isGone = useRef(false);

  /** Goes on past pages without a row to show. */
  const fetchPage = async (cursor?: string): Promise<Listed<Row>> => {
    const answer = accepted(await ask({ cursor, limit: SCHEDULE_LIMITS.pageSize }, { showToast: false }));
    const rows = rowsOf(answer);
    const next = (answer.has_more && answer.next_cursor) || undefined;
    return rows.length > 0 || !next || isGone.current ? { rows, next } : fetchPage(next);
  };
  const load = async ({ next }: Listed<Row>) => {
    setPages((now) => ({ ...now, state: 'loading' }));
    try {
      const page = await fetchPage(next);
      setPages(({ rows }) => ({ state: 'ready', rows: [...rows, ...page.rows], next: page.next }));
    } catch (error) {
      console.error('A list could not be loaded:', error);
      setPages((now) => ({ ...now, state: 'failed' }));
    }
  };

  const begin = useEffectEvent(() => void load(pages));
  useEffect(() => {
    isGone.current = false;
    begin();
    return () => {
      isGone.current = true;
    };
  }, []);

  const refresh = async () => {
    // Who has scrolled on through several pages stays where they are.
    if (pages.state !== 'ready' || pages.rows.length > SCHEDULE_LIMITS.pageSize) return;
    const first = await fetchPage().catch(() => undefined);
    if (first) setPages((now) => (now === pages ? { ...first, state: 'ready' } : now));
  };
  useReturnToPage(() => void refresh());

  const end = useLoadAtEnd({
    hasMore: pages.state === 'ready' && pages.next !== undefined,
    page: pages.next,
    loadMore: () => void load(pages),
  });
  const change = (edit: (rows: readonly Row[]) => readonly Row[]) =>
    setPages((now) => ({ ...now, rows: edit(now.rows) }));
  return { ...pages, end, change, retry: () => void load(pages) };
}
