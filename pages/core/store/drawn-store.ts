import { beforeNextDrawing, isPageCovered } from '../covered-page.ts';
import type { AppStore } from './app-store.ts';

/** The store as the screens see it: under a cover they hear once a second of what has changed. */
export const drawnStore = (store: AppStore): AppStore => ({
  ...store,
  subscribe(listener) {
    let callOff: (() => void) | undefined;
    const tell = () => {
      callOff = undefined;
      listener();
    };
    const unsubscribe = store.subscribe(() => {
      if (isPageCovered()) callOff ??= beforeNextDrawing(tell);
      else listener();
    });
    return () => {
      callOff?.();
      unsubscribe();
    };
  },
});
