import type { Middleware } from '@reduxjs/toolkit';
import { STORAGE_KEYS } from '../storage-keys.ts';
import { noteLostSecrets } from '../sign-in/expired-session.ts';
import { clearUserRecord, readUserRecord, saveUserRecord } from '../sign-in/user-record-store.ts';
import { startAnew } from '../guard-ending.ts';
import { logout } from './shared-actions.ts';
import { userActions } from './slices/user-slice.ts';
import type { AppState } from './state.ts';

/** The next user of the machine finds none of them. */
const SESSION_KEYS = [
  STORAGE_KEYS.token,
  STORAGE_KEYS.userCreateTime,
  STORAGE_KEYS.firstTaskReported,
  STORAGE_KEYS.workspaceInvitation,
];

type Read = Pick<AppState, 'user' | 'projectDraft'>;

/** Stores what outlives the page before the state changes, so that whoever follows the state finds it there. */
export const keepSession: Middleware<object, Read> = (store) => (next) => (action) => {
  if (userActions.login.match(action)) {
    const { token, createTime, realUserID } = action.payload;
    const { user, projectDraft } = store.getState();
    const { isLogin, realUserID: formerID } = user;
    // Nothing on this page is theirs, neither what it shows nor what is typed in its dialogs.
    if (!isLogin && formerID && realUserID && formerID !== realUserID) {
      if (Object.keys(projectDraft.backendConfig?.sensitive_param ?? {}).length > 0) noteLostSecrets(formerID);
      return startAnew();
    }
    if (token) localStorage.setItem(STORAGE_KEYS.token, token);
    if (createTime) localStorage.setItem(STORAGE_KEYS.userCreateTime, String(createTime));
    localStorage.removeItem(STORAGE_KEYS.sessionExpired);
    saveUserRecord(action.payload);
  }
  if (userActions.updateUserInfo.match(action)) saveUserRecord({ ...readUserRecord(), ...action.payload });
  if (logout.match(action)) {
    clearUserRecord();
    for (const key of SESSION_KEYS) localStorage.removeItem(key);
    return next(
      logout({
        userID: localStorage.getItem(STORAGE_KEYS.anonymousUserId) ?? '',
        realUserID: localStorage.getItem(STORAGE_KEYS.anonymousRealUserId) ?? '',
      }),
    );
  }
  return next(action);
};
