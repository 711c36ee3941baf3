import type { Store, ThunkDispatch, UnknownAction } from '@reduxjs/toolkit';
import type { AppState } from './state.ts';

export type AppDispatch = ThunkDispatch<AppState, undefined, UnknownAction>;
export type AppStore = Store<AppState> & { dispatch: AppDispatch };

/** The page's store, for code outside the screens; there from the first `makeStore` on. */
export let appStore: AppStore;

export function keepStore(store: AppStore): AppStore {
  appStore = store;
  return store;
}
