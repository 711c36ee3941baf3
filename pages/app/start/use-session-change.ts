import { useEffect } from 'react';
import { hasSessionExpired } from '#pages/core/sign-in/expired-session.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { logout } from '#pages/core/store/shared-actions.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { initUserInfo } from './init-user-info.ts';

/** A page with unsaved work outlives its session: the shell keeps it, and tells it when somebody has signed in again. */
export function useSessionChange(): void {
  useEffect(() => {
    const leave = ({ key, newValue }: StorageEvent) => {
      if (key !== STORAGE_KEYS.token || newValue) return;
      // Users who sign out in another tab leave nothing behind.
      if (!hasSessionExpired()) appStore.dispatch(projectDraftActions.clearProjectDraft());
      appStore.dispatch(logout());
    };
    addEventListener('storage', leave);
    const unsubscribe = desktopAPI.onAuthCallbackSuccess(() => void initUserInfo(true));
    return () => {
      removeEventListener('storage', leave);
      unsubscribe();
    };
  }, []);
}
