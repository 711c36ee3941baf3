import { useCallback, useEffect, useRef } from 'react';

interface Waiting {
  readonly call: () => void;
  readonly timer: ReturnType<typeof setTimeout>;
}

/**
 * Puts a call off until `wait` milliseconds have passed without another one; only the last of a burst is made.
 * What still waits when the control leaves the page is made at once, so that no click or number is lost.
 */
export function useTrailingCall(wait: number): (call: () => void) => void {
  const waiting = useRef<Waiting>(null);

  const deliver = useCallback(() => {
    const last = waiting.current;
    if (!last) return;
    clearTimeout(last.timer);
    waiting.current = null;
    last.call();
  }, []);

  useEffect(() => deliver, [deliver]);

  return useCallback(
    (call) => {
      if (waiting.current) clearTimeout(waiting.current.timer);
      waiting.current = { call, timer: setTimeout(deliver, wait) };
    },
    [deliver, wait],
  );
}
