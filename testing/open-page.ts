import { vi } from 'vitest';
import { type AppStore, keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { idleReducers } from './node-page.ts';

/** What each component test begins with: the bridge of its page, and the page's store. */
export function openPage(
  bridge: object,
  ...[reducers = idleReducers, seed]: Partial<Parameters<typeof buildStore>>
): AppStore {
  for (const [name, value] of Object.entries(bridge)) vi.stubGlobal(name, value);
  return keepStore(buildStore(reducers, seed));
}
