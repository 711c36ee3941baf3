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
