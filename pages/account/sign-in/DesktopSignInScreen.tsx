import { useEffect, useEffectEvent, useState } from 'react';
import { SIGN_IN_NOT_SAVED } from '#contract/bridge/auth.ts';
import { APP_NAME } from '#contract/client-identity.ts';
import { t } from '#pages/base/translate.ts';
import { hasSessionExpired } from '#pages/core/sign-in/expired-session.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { SignInLogoDarkIcon, SignInLogoIcon } from '#pages/icons/product-logos.tsx';
import { GoogleGLogoIcon } from '#pages/icons/service-logos.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { useThemeMode } from '#pages/ui/theme/use-theme-mode.ts';
import { TermsNotice } from './TermsNotice.tsx';
import styles from './DesktopSignInScreen.module.css';

type Failure = 'browser_did_not_open' | 'sign_in_refused' | 'sign_in_not_saved';

/** Sign-in happens in the system's browser, on the site of the service; this screen sends the user there and waits. */
export default function DesktopSignInScreen({ onLoginSuccess }: { readonly onLoginSuccess?: () => void }) {
  const { isDark } = useThemeMode();
  const [isWaiting, setIsWaiting] = useState(false);
  const [isSigningIn, setIsSigningIn] = useState(false);
  const [failure, setFailure] = useState<Failure>();

  const succeed = useEffectEvent(() => {
    setIsWaiting(false);
    onLoginSuccess?.();
  });
  useEffect(() => {
    const fail = ({ error }: { error: string }) => {
      setIsWaiting(false);
      // The user has cancelled, and knows it.
      if (error !== 'cancelled') setFailure(error === SIGN_IN_NOT_SAVED ? 'sign_in_not_saved' : 'sign_in_refused');
    };
    const subscriptions = [
      desktopAPI.onSigningIn(() => setIsSigningIn(true)),
      desktopAPI.onAuthCallbackSuccess(succeed),
      desktopAPI.onAuthCallbackError(fail),
    ];
    return () => subscriptions.forEach((unsubscribe) => unsubscribe());
  }, []);

  const openBrowser = async () => {
    setIsWaiting(true);
    setFailure(undefined);
    const { success } = await desktopAPI.openExternal(`${siteLinks().site}/login`).catch(() => ({ success: false }));
    if (success) return;
    setIsWaiting(false);
    setFailure('browser_did_not_open');
  };

  const logo = isDark ? <SignInLogoDarkIcon /> : <SignInLogoIcon />;
  if (isSigningIn) {
    return (
      <main className={styles.screen}>
        {logo}
        <h1 className={styles.title}>{APP_NAME}</h1>
        <output className={styles.subtitle}>{t('signing_you_in')}</output>
      </main>
    );
  }
  return (
    <main className={styles.screen}>
      {logo}
      <h1 className={styles.title}>{APP_NAME}</h1>
      <p className={styles.subtitle}>{t(hasSessionExpired() ? 'session_expired' : 'create_account_or_log_in')}</p>
      <div className={styles.controls}>
        <Button variant="black" className={styles.button} disabled={isWaiting} onClick={() => void openBrowser()}>
          <GoogleGLogoIcon />
          {t(isWaiting ? 'opening_browser' : 'continue_with_google')}
        </Button>
        {isWaiting && (
          <Button variant="gray" className={styles.button} onClick={() => setIsWaiting(false)}>
            {t('back_to_login')}
          </Button>
        )}
        <p role="alert" className={styles.failure}>
          {failure && t(failure)}
        </p>
      </div>
      <div className={styles.terms}>
        <TermsNotice />
      </div>
    </main>
  );
}
