import { useEffect, useLayoutEffect, useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { hasSessionExpired } from '#pages/core/sign-in/expired-session.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { logout } from '#pages/core/store/shared-actions.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { initUserInfo } from './init-user-info.ts';

/** A page with unsaved work outlives its session: the shell keeps it, and tells it when somebody has signed in again. */
export function useSessionChange(): void {
  useCoverBetweenSessions();
  useEffect(() => {
    const leave = ({ key, newValue }: StorageEvent) => {
      if (key !== STORAGE_KEYS.token || newValue) return;
      // Who signs out in another tab leaves nothing behind.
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

/** Its window comes up before anybody knows who has signed in: somebody else must not see what stands there. */
function useCoverBetweenSessions(): void {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const wasLogin = useRef(false);
  useLayoutEffect(() => {
    const isCovered = wasLogin.current && !isLogin;
    wasLogin.current ||= isLogin;
    if (!isCovered) return undefined;
    const { body, activeElement, title } = document;
    document.title = t('desktop_tab_home');
    body.style.visibility = 'hidden';
    body.inert = true;
    return () => {
      document.title = title;
      body.style.visibility = '';
      body.inert = false;
      (activeElement as HTMLElement | null)?.focus();
    };
  }, [isLogin]);
}
