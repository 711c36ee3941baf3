import { setTimeout as delay } from 'node:timers/promises';
import { authBridge, SIGN_IN_NOT_SAVED } from '#contract/bridge/auth.ts';
import { readTokenPayload } from '#main/modules/auth/token-payload.ts';
import { getTokens, getUserInfo, setTokens, setUserInfo } from '#main/modules/store/settings-store.ts';
import { send } from '#main/utils/send.ts';
import { confirmSignIn } from './confirm-sign-in.ts';
import type { DeepLinkWindows } from './deep-link-windows.ts';
import { takeExpectedSignIn } from './expected-sign-in.ts';

function readAccount(idToken: string): string | undefined {
  const account = readTokenPayload(idToken)?.sub;
  return typeof account === 'string' ? account : undefined;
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

  const formerAccount = getUserInfo().identityAccount;
  const account = readAccount(idToken);
  try {
    setTokens({ accessToken, idToken });
    setUserInfo({ identityAccount: account });
  } catch (failure) {
    // The user waits for this sign-in, which a full disk has swallowed.
    send(windows.getMainWindow()?.webContents, authBridge.onAuthCallbackError, { error: SIGN_IN_NOT_SAVED });
    throw failure;
  }
  const mainWindow = windows.getWindowByType('main');
  const currentWindow = windows.getMainWindow();
  // Behind the sign-in window, a main window can wait with unsaved work.
  if (!mainWindow || mainWindow !== currentWindow) {
    send(currentWindow?.webContents, authBridge.onSigningIn);
    // The link also brings the current window to the front, which is not yet the new one.
    await delay(100);
    await windows.switchToMainWindow();
    return;
  }
  send(mainWindow.webContents, authBridge.onAuthCallbackSuccess);
  // The same account goes on undisturbed: a reload would end running answers and tool calls.
  if (account && formerAccount && account !== formerAccount) windows.startPagesAnew();
}
