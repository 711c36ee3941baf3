import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Answer } from '#pages/core/api/agent-operation.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { useLoadAtEnd } from '#pages/ui/use-load-at-end.ts';
import { SCHEDULE_LIMITS } from './schedule-limits.ts';

type Page = { cursor?: string; limit: number };
type Paged = Answer<{ has_more: boolean; next_cursor: string }>;

interface Pages<Row> {
  readonly state: 'loading' | 'ready' | 'failed';
  readonly rows: readonly Row[];
  /** Where the next page begins; nothing after the last one. */
  readonly next?: string;
}

/**
 * An endless list of the service, for as long as the component is there. Pages without a row to show are passed over.
 * What is listed stays when a further page fails; `retry` goes on from there.
 */
export function usePages<Row, Body extends Paged>(
  ask: (page: Page, quietly: RequestOptions) => Promise<Body>,
  rowsOf: (answer: Body) => readonly Row[],
) {
  const [pages, setPages] = useState<Pages<Row>>({ state: 'loading', rows: [] });
  /** Nothing once the list is gone. */
  const running = useRef<object>(undefined);

  const load = async ({ rows, next }: Omit<Pages<Row>, 'state'>) => {
    const run = {};
    running.current = run;
    setPages({ state: 'loading', rows, next });
    let cursor = next;
    try {
      let found: readonly Row[];
      do {
        const answer = await ask({ cursor, limit: SCHEDULE_LIMITS.pageSize }, { showToast: false });
        if (!isAccepted(answer)) throw new Error(answer.base_resp?.status_msg);
        found = rowsOf(answer);
        cursor = (answer.has_more && answer.next_cursor) || undefined;
      } while (found.length === 0 && cursor && running.current === run);
      if (running.current === run) setPages({ state: 'ready', rows: [...rows, ...found], next: cursor });
    } catch (error) {
      console.error('A list could not be loaded:', error);
      if (running.current === run) setPages({ state: 'failed', rows, next: cursor });
    }
  };

  const begin = useEffectEvent(() => void load({ rows: [] }));
  useEffect(() => {
    begin();
    return () => {
      running.current = undefined;
    };
  }, []);

  const end = useLoadAtEnd({
    hasMore: pages.state === 'ready' && pages.next !== undefined,
    page: pages.next,
    loadMore: () => void load(pages),
  });
  const change = (edit: (rows: readonly Row[]) => readonly Row[]) =>
    setPages((now) => ({ ...now, rows: edit(now.rows) }));
  return { ...pages, end, change, retry: () => void load(pages) };
}
