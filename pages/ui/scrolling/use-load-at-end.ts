import { useEffect, useEffectEvent, useState } from 'react';

interface EndlessList {
  readonly hasMore: boolean;
  /** Differs after each page, such as the cursor of the next one. */
  readonly page: unknown;
  readonly loadMore: () => void;
}

/**
 * Loads further pages of a list while its end is in view. Put the answer as `ref` on an element after the last row.
 * After each page it looks again, as a short page leaves the end in view; a failed page waits for the next scroll.
 */
export function useLoadAtEnd({ hasMore, page, loadMore }: EndlessList): (element: Element | null) => void {
  const [end, setEnd] = useState<Element | null>(null);
  const load = useEffectEvent(loadMore);

  useEffect(() => {
    if (!end || !hasMore) return;
    const observer = new IntersectionObserver((entries) => entries.at(-1)?.isIntersecting && load(), {
      threshold: 0.1,
    });
    observer.observe(end);
    return () => observer.disconnect();
  }, [end, hasMore, page]);

  return setEnd;
}
