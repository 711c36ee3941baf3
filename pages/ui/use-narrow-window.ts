import { useSyncExternalStore } from 'react';

const NARROW = '(width < 768px)';

function subscribe(listener: () => void) {
  const query = window.matchMedia(NARROW);
  query.addEventListener('change', listener);
  return () => query.removeEventListener('change', listener);
}

/** Whether the narrow layout applies. A desktop window gets there on a small screen, or where everything is enlarged. */
export function useNarrowWindow(): boolean {
  return useSyncExternalStore(subscribe, () => window.matchMedia(NARROW).matches);
}
