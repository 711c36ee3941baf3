import { useEffect, useEffectEvent, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { APP_NAME } from '#pages/core/client-identity.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { SignInLogoDarkIcon, SignInLogoIcon } from '#pages/icons/product-logos.tsx';
import { GoogleGLogoIcon } from '#pages/icons/service-logos.tsx';
import { Button } from '#pages/ui/Button.tsx';
import { useThemeMode } from '#pages/ui/use-theme-mode.ts';
import styles from './DesktopSignInScreen.module.css';

type Failure = 'browser_did_not_open' | 'sign_in_refused';

/** Sign-in happens in the system's browser, on the site of the service; this screen sends the user there and waits. */
export default function DesktopSignInScreen({ onLoginSuccess }: { readonly onLoginSuccess?: () => void }) {
  const { isDark } = useThemeMode();
  const [isWaiting, setIsWaiting] = useState(false);
  const [failure, setFailure] = useState<Failure>();
  const { site, terms, privacy } = siteLinks();

  const succeed = useEffectEvent(() => {
    setIsWaiting(false);
    onLoginSuccess?.();
  });
  useEffect(() => {
    const unsubscribeSuccess = desktopAPI.onAuthCallbackSuccess(succeed);
    const unsubscribeError = desktopAPI.onAuthCallbackError(({ error }) => {
      setIsWaiting(false);
      // Who has cancelled knows it.
      if (error !== 'cancelled') setFailure('sign_in_refused');
    });
    return () => {
      unsubscribeSuccess();
      unsubscribeError();
    };
  }, []);

  const openBrowser = async () => {
    setIsWaiting(true);
    setFailure(undefined);
    const { success } = await desktopAPI.openExternal(`${site}/login`).catch(() => ({ success: false }));
    if (success) return;
    setIsWaiting(false);
    setFailure('browser_did_not_open');
  };

  return (
    <main className={styles.screen}>
      {isDark ? <SignInLogoDarkIcon /> : <SignInLogoIcon />}
      <h1 className={styles.title}>{APP_NAME}</h1>
      <p className={styles.subtitle}>{t('create_account_or_log_in')}</p>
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
      <p className={styles.terms}>
        {t('by_signing_in_you_agree')}{' '}
        <a href={terms} target="_blank" rel="noopener noreferrer">
          {t('term_of_service')}
        </a>
        <br />
        {t('and')}{' '}
        <a href={privacy} target="_blank" rel="noopener noreferrer">
          {t('privacy_policy')}
        </a>
      </p>
    </main>
  );
}
