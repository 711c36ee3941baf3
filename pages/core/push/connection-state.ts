import { useSyncExternalStore } from 'react';

/** What the screens see of the push channel: whether it is lost, and how often it has come back. */
const listeners = new Set<() => void>();
let isLost = false;
let returns = 0;

export function noteConnection(isOpen: boolean): void {
  if (isOpen !== isLost) return;
  isLost = !isOpen;
  if (isOpen) returns += 1;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const useIsConnectionLost = (): boolean => useSyncExternalStore(subscribe, () => isLost);

/** Changes with every return of the network: what failed without it is worth another try. */
export const useConnectionReturns = (): number => useSyncExternalStore(subscribe, () => returns);
