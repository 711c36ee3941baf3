import { session } from 'electron';
import type { Done } from '#contract/bridge/outcome.ts';
import { LANGUAGE_CHANNEL, type PermissionChange, storageBridge } from '#contract/bridge/storage.ts';
import type { StoredUser } from '#contract/records/settings.ts';
import { startAccount } from '#main/modules/bash/stop-all-commands.ts';
import { changePermissions, readPermissions } from '#main/modules/store/permission-lists.ts';
import * as store from '#main/modules/store/settings-store.ts';
import { handle, handleSync } from './handle.ts';
import { mustBe } from './must-be.ts';

/** Stores the record that a page gives. */
function storing<Value>(name: string, store: (value: Value) => void) {
  return (_caller: unknown, value: Value): Done => {
    mustBe('record', { [name]: value });
    store(value);
    return { success: true };
  };
}

function clearing(clear: () => void) {
  return (): Done => {
    clear();
    return { success: true };
  };
}

const KEEPING_DELAY = 1000;
let isKeepingDue = false;

/** By itself the page storage is written up to 20 s late, and what was typed meanwhile would go with a crash. */
function keepPageStorage(): Done {
  if (!isKeepingDue) {
    isKeepingDue = true;
    setTimeout(() => {
      isKeepingDue = false;
      session.defaultSession.flushStorageData();
    }, KEEPING_DELAY);
  }
  return { success: true };
}

export function setupStorageIPC() {
  const handlers = {
    getTokens: store.getTokens,
    setTokens: storing('tokens', store.setTokens),
    clearTokens: clearing(store.clearTokens),
    getUser: store.getUserInfo,
    setUser: storing('user', (user: StoredUser) => {
      store.setUserInfo(user);
      if (user.realUserID) startAccount(user.realUserID);
    }),
    clearUser: clearing(store.clearUserInfo),
    getDesktopConfig: store.getDesktopConfig,
    setDesktopConfig: storing('config', store.setDesktopConfig),
    changePermissions: (_caller: unknown, change: PermissionChange) => {
      mustBe('record', { change });
      store.setDesktopConfig(changePermissions(store.getDesktopConfig(), change));
      return readPermissions(store.getDesktopConfig(), change);
    },
    getLocalStorageConfig: store.getLocalStorageConfig,
    setLocalStorageConfig: storing('config', store.setLocalStorageConfig),
    clearLocalStorageConfig: clearing(store.clearLocalStorageConfig),
    keepPageStorage,
    clearAllStorage: clearing(store.clearAll),
  };
  // A page could take a failure record for the stored one.
  handle(storageBridge, handlers, 'reject');
  handleSync(LANGUAGE_CHANNEL, store.getPageLanguage);
}
