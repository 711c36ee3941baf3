import { appStore } from '../store/app-store.ts';
import { isLoggedIn } from './is-logged-in.ts';

/** A page has a token before it knows its user, who may be writing already: resolves once it does. */
export function whenSignedIn(): Promise<void> {
  return new Promise((resolve) => {
    if (isLoggedIn()) {
      resolve();
      return;
    }
    const unsubscribe = appStore.subscribe(() => {
      if (!isLoggedIn()) return;
      unsubscribe();
      resolve();
    });
  });
}
