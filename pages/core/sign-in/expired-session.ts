import { STORAGE_KEYS, unsentKey } from '../storage-keys.ts';

/** A full storage must keep nobody from signing in. */
function note(key: string): void {
  try {
    localStorage.setItem(key, 'true');
  } catch (error) {
    console.error('Failed to note what became of an expired session:', error);
  }
}

/** For the sign-in window, a page of its own: it tells why the user sees it. */
export const noteExpiredSession = (): void => note(STORAGE_KEYS.sessionExpired);

export const hasSessionExpired = (): boolean => localStorage.getItem(STORAGE_KEYS.sessionExpired) !== null;

const lostSecretsKey = (realUserID: string) => `${unsentKey(realUserID)}lost-secrets`;

/** Somebody else has signed in, and takes over the page with the secrets of this user, which are kept nowhere else. */
export const noteLostSecrets = (realUserID: string): void => note(lostSecretsKey(realUserID));

/** Whether there was such a note: the user is told once. */
export function takeLostSecretsNote(realUserID: string): boolean {
  const isNoted = localStorage.getItem(lostSecretsKey(realUserID)) !== null;
  localStorage.removeItem(lostSecretsKey(realUserID));
  return isNoted;
}

let isSigningOut = false;

/** While the user signs out, the service refuses what was on its way: that is no session that has expired. */
export const isLeaving = (): boolean => isSigningOut;
export const setLeaving = (value: boolean): void => {
  isSigningOut = value;
};
