import { useEffect, useEffectEvent, useState } from 'react';

async function isHeldElsewhere(lock: string): Promise<boolean> {
  // A lock of our own tells which page we are.
  const own = crypto.randomUUID();
  const { held = [] } = await navigator.locks.request(own, () => navigator.locks.query());
  const page = held.find(({ name }) => name === own)?.clientId;
  return held.some(({ name, clientId }) => name === lock && clientId !== page);
}

/**
 * Whether another page holds a lock, as far as it was known when this one got the focus. When it is released,
 * something new takes the place of what asks here: what is typed into the old one until then would be lost.
 */
export function useHeldElsewhere(lock: string, onReleased: () => void): boolean {
  const [isHeld, setIsHeld] = useState(false);
  const end = useEffectEvent(onReleased);
  useEffect(() => {
    const leaving = new AbortController();
    const { signal } = leaving;
    let isWaiting = false;
    const look = async () => {
      if (isWaiting || !(await isHeldElsewhere(lock)) || signal.aborted) return;
      isWaiting = true;
      setIsHeld(true);
      await navigator.locks.request(lock, { mode: 'shared', signal }, () => {});
      isWaiting = false;
      end();
    };
    const lookQuietly = () =>
      void look().catch((error: unknown) => {
        if (!signal.aborted) console.error('Failed to look for other tabs:', error);
      });
    lookQuietly();
    addEventListener('focus', lookQuietly, { signal });
    return () => leaving.abort();
  }, [lock]);
  return isHeld;
}
