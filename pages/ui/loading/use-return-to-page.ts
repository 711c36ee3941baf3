import { useEffect, useEffectEvent, useRef } from 'react';
import { usePageCovered } from '#pages/core/covered-page.ts';
import { useTrailingCall } from '../buttons/use-trailing-call.ts';

/** The page can hear of one return in several ways. */
const BURST_MS = 50;

/** Calls back when the user comes back to the page from another tab, window or program. */
export function useReturnToPage(act: () => void): void {
  const isCovered = usePageCovered();
  const wasCovered = useRef(isCovered);
  const callSoon = useTrailingCall(BURST_MS);
  const come = useEffectEvent(() => {
    if (!document.hidden && !isCovered) callSoon(act);
  });

  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    const handle = () => come();
    addEventListener('focus', handle, { signal });
    addEventListener('visibilitychange', handle, { signal });
    return () => listening.abort();
  }, []);

  useEffect(() => {
    if (wasCovered.current && !isCovered) come();
    wasCovered.current = isCovered;
  }, [isCovered]);
}
