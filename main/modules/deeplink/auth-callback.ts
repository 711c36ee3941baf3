import { setTimeout as delay } from 'node:timers/promises';
import { authBridge } from '#contract/bridge/auth.ts';
import { readTokenPayload } from '#main/modules/auth/token-payload.ts';
import { getTokens, setTokens } from '#main/modules/store/settings-store.ts';
import { send } from '#main/utils/send.ts';
import { confirmSignIn } from './confirm-sign-in.ts';
import type { DeepLinkWindows } from './deep-link-windows.ts';
import { takeExpectedSignIn } from './expected-sign-in.ts';

const readAccount = (idToken: string | undefined) => readTokenPayload(idToken)?.sub;

function isOtherAccount(idToken: string, storedToken: string | undefined) {
  const [account, storedAccount] = [readAccount(idToken), readAccount(storedToken)];
  return account !== undefined && storedAccount !== undefined && account !== storedAccount;
}

/** The end of a sign-in in the system browser: keeps the tokens and brings up the main window. */
export async function handleAuthCallback(params: Readonly<Record<string, string>>, windows: DeepLinkWindows) {
  const { accessToken, idToken, error } = params;
  console.log('[DeepLink] handleAuthCallback called with params:', {
    hasAccessToken: Boolean(accessToken),
    hasIdToken: Boolean(idToken),
    hasError: Boolean(error),
  });
  if (error) {
    if (error !== 'cancelled') send(windows.getMainWindow()?.webContents, authBridge.onAuthCallbackError, { error });
    return;
  }
  if (!accessToken || !idToken) {
    console.error('[DeepLink] Auth callback missing tokens');
    return;
  }
  const stored = getTokens();
  if (stored.accessToken === accessToken && stored.idToken === idToken) return;
  if (!takeExpectedSignIn() && !(await confirmSignIn(windows.getMainWindow()))) return;

  setTokens({ accessToken, idToken });
  const mainWindow = windows.getWindowByType('main');
  if (!mainWindow) {
    await delay(100);
    await windows.switchToMainWindow();
    return;
  }
  send(mainWindow.webContents, authBridge.onAuthCallbackSuccess);
  // The same account goes on undisturbed: a reload would end running answers and tool calls.
  if (isOtherAccount(idToken, stored.idToken)) windows.reloadTabs();
}
