import { useEffect } from 'react';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { logout } from '#pages/core/store/shared-actions.ts';
import { initUserInfo } from './init-user-info.ts';

/** A page with unsaved work outlives its session: the shell keeps it, and tells it when somebody has signed in again. */
export function useSessionChange(): void {
  useEffect(() => {
    const leave = ({ key, newValue }: StorageEvent) => {
      if (key === STORAGE_KEYS.token && !newValue) appStore.dispatch(logout());
    };
    addEventListener('storage', leave);
    const unsubscribe = desktopAPI.onAuthCallbackSuccess(() => void goOn());
    return () => {
      removeEventListener('storage', leave);
      unsubscribe();
    };
  }, []);
}

async function goOn(): Promise<void> {
  const { realUserID } = appStore.getState().user;
  await initUserInfo(true);
  // Nothing here is theirs.
  if (appStore.getState().user.realUserID !== realUserID) location.reload();
}
