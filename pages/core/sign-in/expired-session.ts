import { STORAGE_KEYS } from '../storage-keys.ts';

/** For the sign-in window, a page of its own: it tells why the user sees it. A full storage must keep nobody from it. */
export function noteExpiredSession(): void {
  try {
    localStorage.setItem(STORAGE_KEYS.sessionExpired, 'true');
  } catch (error) {
    console.error('Failed to note that the session has expired:', error);
  }
}

export const hasSessionExpired = (): boolean => localStorage.getItem(STORAGE_KEYS.sessionExpired) !== null;

let isSigningOut = false;

/** While the user signs out, the service refuses what was on its way: that is no session that has expired. */
export const isLeaving = (): boolean => isSigningOut;
export const setLeaving = (value: boolean): void => {
  isSigningOut = value;
};
