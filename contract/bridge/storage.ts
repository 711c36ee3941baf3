import type { AuthTokens, DesktopConfig, LocalStorageConfig, StoredUser } from '../records/settings.ts';
import type { Done } from './outcome.ts';
import { operation } from './table.ts';

/** Entries that join or leave one list of what the user allows. */
export interface PermissionChange {
  list: 'commands' | 'files';
  /** Only for this chat; for all when absent. */
  chatId?: number;
  add?: readonly string[];
  remove?: readonly string[];
}

export const storageBridge = {
  getTokens: operation<() => AuthTokens>('storage:get-tokens'),
  setTokens: operation<(tokens: AuthTokens) => Done>('storage:set-tokens'),
  clearTokens: operation<() => Done>('storage:clear-tokens'),
  getUser: operation<() => StoredUser>('storage:get-user'),
  setUser: operation<(user: StoredUser) => Done>('storage:set-user'),
  clearUser: operation<() => Done>('storage:clear-user'),
  getDesktopConfig: operation<() => DesktopConfig>('storage:get-desktop-config'),
  setDesktopConfig: operation<(config: Partial<DesktopConfig>) => Done>('storage:set-desktop-config'),
  /** Answers the new list. Nothing that another page changes at the same moment is lost. */
  changePermissions: operation<(change: PermissionChange) => string[]>('storage:change-permissions'),
  getLocalStorageConfig: operation<() => Partial<LocalStorageConfig>>('storage:get-local-storage-config'),
  setLocalStorageConfig: operation<(config: Partial<LocalStorageConfig>) => Done>('storage:set-local-storage-config'),
  clearLocalStorageConfig: operation<() => Done>('storage:clear-local-storage-config'),
  /** Something lies in the page storage now that must outlive a crash, too. */
  keepPageStorage: operation<() => Done>('storage:keep-page-storage'),
  clearAllStorage: operation<() => Done>('storage:clear-all'),
};

/** The one synchronous query of the bridge: the stored language, asked while a page loads. */
export const LANGUAGE_CHANNEL = 'storage:language';
