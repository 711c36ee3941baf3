import { t } from '#pages/base/translate.ts';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';

export function SignInButton() {
  const signIn = () => {
    void trackEvent({ id: 'login_click', login_clk_type: 'sign_in' });
    openLogin('login_click');
  };
  return (
    <Button type="button" variant="black" onClick={signIn}>
      {t('sign_in')}
    </Button>
  );
}
