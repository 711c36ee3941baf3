import { useCallback, useEffect, useSyncExternalStore } from 'react';
import { markHintSeen, seenHints, subscribeSeenHints } from './seen-hints.ts';

interface OneTimeTooltip {
  /** The hint's name. */
  readonly key: string;
  readonly autoClose?: boolean;
  readonly autoCloseDelay?: number;
}

/** Show the hint while `tooltipHasShowed[key]` is not true; it closes by itself unless `autoClose` is off. */
export function useOneTimeTooltip({ key, autoClose = true, autoCloseDelay = 3000 }: OneTimeTooltip) {
  const tooltipHasShowed = useSyncExternalStore(subscribeSeenHints, seenHints);
  const handleCloseTip = useCallback(() => markHintSeen(key), [key]);

  useEffect(() => {
    if (!autoClose || tooltipHasShowed[key]) return;
    const timer = setTimeout(handleCloseTip, autoCloseDelay);
    return () => clearTimeout(timer);
  }, [autoClose, autoCloseDelay, handleCloseTip, key, tooltipHasShowed]);

  return { handleCloseTip, tooltipHasShowed };
}
