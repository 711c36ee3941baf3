import { useEffect, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { t } from '#pages/base/translate.ts';
import { hasSessionExpired } from '#pages/core/sign-in/expired-session.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { holdOpenDialog } from '#pages/ui/dialogs/open-dialogs.ts';
import { DotLoader } from '#pages/ui/loading/DotLoader.tsx';
import styles from './SessionCover.module.css';

/** After a sign-in the page finds out who it is. Without a network it can't, and the user may want to try again. */
const SIGNING_IN_TIME = 15_000;

/**
 * Lies over a page whose session has ended. Its window stays behind the sign-in window, and comes up again before anybody
 * knows who has signed in: somebody else must not see what stands there.
 */
export function SessionCover() {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const [wasLogin, setWasLogin] = useState(isLogin);
  if (isLogin && !wasLogin) setWasLogin(true);
  return wasLogin && !isLogin && <Cover />;
}

function Cover() {
  // Beside the body, which is hidden with all its dialogs.
  const [place] = useState(() => document.createElement('div'));
  useLayoutEffect(() => {
    const showPage = hidePage();
    document.documentElement.append(place);
    return () => {
      place.remove();
      showPage();
    };
  }, [place]);
  // The agent's browser lies above every page, and above this.
  useLayoutEffect(holdOpenDialog, []);
  const isSigningIn = useSigningIn();
  return createPortal(
    <section className={styles.cover}>
      {isSigningIn ? (
        <DotLoader />
      ) : (
        <>
          <p>{t(hasSessionExpired() ? 'session_expired' : 'create_account_or_log_in')}</p>
          <Button variant="black" onClick={signIn}>
            {t('sign_in')}
          </Button>
        </>
      )}
    </section>,
    place,
  );
}

/** Users who are signed in after all come straight back, and the page tries again. */
const signIn = () => void desktopAPI.navigateToLogin('login:expired_session');

function hidePage(): () => void {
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
}

function useSigningIn(): boolean {
  const [isSigningIn, setIsSigningIn] = useState(false);
  useEffect(() => desktopAPI.onAuthCallbackSuccess(() => setIsSigningIn(true)), []);
  useEffect(() => {
    if (!isSigningIn) return undefined;
    const timer = setTimeout(() => setIsSigningIn(false), SIGNING_IN_TIME);
    return () => clearTimeout(timer);
  }, [isSigningIn]);
  return isSigningIn;
}
