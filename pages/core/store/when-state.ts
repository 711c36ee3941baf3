import { appStore } from './app-store.ts';

/** Resolves as soon as the store makes it true. */
export function whenState(isTrue: () => boolean): Promise<void> {
  return new Promise((resolve) => {
    if (isTrue()) {
      resolve();
      return;
    }
    const unsubscribe = appStore.subscribe(() => {
      if (!isTrue()) return;
      unsubscribe();
      resolve();
    });
  });
}
