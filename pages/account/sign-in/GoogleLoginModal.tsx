import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { GoogleGLogoIcon } from '#pages/icons/service-logos.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Modal } from '#pages/ui/dialogs/Modal.tsx';
import { signInWithGoogle } from './sign-in-with-google.ts';
import { SignInBanner } from './SignInBanner.tsx';
import { TermsNotice } from './TermsNotice.tsx';
import { useCloseWhenSignedIn } from './use-close-when-signed-in.ts';
import styles from './GoogleLoginModal.module.css';

/** Signs in without leaving the page. */
export default function GoogleLoginModal({ isOpen, close }: DialogProps<'signIn'>) {
  const [isWaiting, setIsWaiting] = useState(false);
  useCloseWhenSignedIn(isOpen, close);

  const signIn = async () => {
    setIsWaiting(true);
    if (await signInWithGoogle()) close();
    setIsWaiting(false);
  };
  return (
    <Modal open={isOpen} className={styles.content} closeOnEscape onClose={close} onClickMask={close}>
      <SignInBanner className={styles.banner} />
      <h2 className={styles.title}>{t('welcome_to_orbisk')}</h2>
      <p className={styles.subtitle}>{t('create_account_or_log_in')}</p>
      <Button variant="white" className={styles.button} disabled={isWaiting} onClick={() => void signIn()}>
        <GoogleGLogoIcon />
        {t('login_google_btn')}
      </Button>
      <TermsNotice />
    </Modal>
  );
}
