import type { SignInRecord } from '#contract/records/user.ts';
import { hasSessionExpired } from '#pages/core/sign-in/expired-session.ts';
import { ControlTheme } from '#pages/ui/theme/ControlTheme.tsx';
import { chinese } from './chinese.ts';
import { ChinaLogin } from './ChinaLogin.tsx';
import { useChinaLogin } from './use-china-login.ts';
import styles from './ChinaLogin.module.css';

interface ChinaLoginPageProps {
  /** Tells whether the main window takes the place of this one. */
  readonly onLoginSuccess: (user: SignInRecord) => Promise<boolean>;
}

/** The sign-in window of the China edition. */
export default function ChinaLoginPage({ onLoginSuccess }: ChinaLoginPageProps) {
  const login = useChinaLogin(onLoginSuccess);
  return (
    <ControlTheme>
      <main className={styles.page}>
        <ChinaLogin
          login={login}
          notice={hasSessionExpired() ? chinese('session_expired') : undefined}
          onCancel={login.cancel}
        />
      </main>
    </ControlTheme>
  );
}
