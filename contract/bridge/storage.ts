import type { AuthTokens, DesktopConfig, LocalStorageConfig, StoredUser } from '../records/settings.ts';
import type { Done } from './outcome.ts';
import { operation } from './table.ts';

export const storageBridge = {
  getTokens: operation<() => AuthTokens>('storage:get-tokens'),
  setTokens: operation<(tokens: AuthTokens) => Done>('storage:set-tokens'),
  clearTokens: operation<() => Done>('storage:clear-tokens'),
  getUser: operation<() => StoredUser>('storage:get-user'),
  setUser: operation<(user: StoredUser) => Done>('storage:set-user'),
  clearUser: operation<() => Done>('storage:clear-user'),
  getDesktopConfig: operation<() => DesktopConfig>('storage:get-desktop-config'),
  setDesktopConfig: operation<(config: Partial<DesktopConfig>) => Done>('storage:set-desktop-config'),
  getLocalStorageConfig: operation<() => Partial<LocalStorageConfig>>('storage:get-local-storage-config'),
  setLocalStorageConfig: operation<(config: Partial<LocalStorageConfig>) => Done>('storage:set-local-storage-config'),
  clearLocalStorageConfig: operation<() => Done>('storage:clear-local-storage-config'),
  clearAllStorage: operation<() => Done>('storage:clear-all'),
};

/** The one synchronous query of the bridge: the stored language, asked while a page loads. */
export const LANGUAGE_CHANNEL = 'storage:language';
