import { t } from '#pages/base/translate.ts';
import { isApiStatusInfo } from '#pages/core/api/request-error.ts';
import { userServiceApi } from '#pages/core/api/users.ts';
import { toast } from '#pages/core/toast.ts';
import { enterPage } from './enter-page.ts';
import { reportFailedSignIn, reportSignIn } from './report-sign-in.ts';
import { LoginFailReason } from './sign-in-codes.ts';

const METHOD = { login_type: 'google', popup_type: 'onetap' };

/** Signs this page in through Google's window, and tells whether it has. The user hears of a failure here. */
export async function signInWithGoogle(): Promise<boolean> {
  const identityToken = await askGoogle();
  return identityToken !== undefined && (await handleLogin(identityToken));
}

async function askGoogle(): Promise<string | undefined> {
  try {
    const answer = await desktopAPI.googleOAuth();
    if (answer.success) {
      const { exchangeGoogleToken } = await import('#pages/core/sign-in/identity.ts');
      return await exchangeGoogleToken(answer.idToken);
    }
    // The user has closed the window, and knows it.
    if (answer.error === 'cancelled') return undefined;
    console.error('[google login] login error', answer.error);
  } catch (error) {
    // The record of a failure may carry the tokens.
    console.error('[google login] login error', (error as Error).message);
  }
  toast.error(t('toast_login_fail'));
  reportFailedSignIn(LoginFailReason.OAUTH_ERROR, METHOD);
  return undefined;
}

async function handleLogin(identityToken: string): Promise<boolean> {
  try {
    const user = await userServiceApi.loginWithIdentityToken(identityToken);
    toast.success(t('toast_login_success'));
    enterPage(user);
    reportSignIn(user, METHOD);
    return true;
  } catch (error) {
    const isRefused = isApiStatusInfo(error);
    // Of everything else the API client has told the user.
    if (isRefused) toast.error(error.message);
    reportFailedSignIn(isRefused ? LoginFailReason.SERVER_ERROR : LoginFailReason.OTHER, METHOD);
    return false;
  }
}
