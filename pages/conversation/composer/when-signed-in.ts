import { appStore } from '#pages/core/store/app-store.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';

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
