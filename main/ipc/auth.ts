import { setTimeout as delay } from 'node:timers/promises';
import type { BrowserWindow } from 'electron';
import { authBridge } from '#contract/bridge/auth.ts';
import { isZh } from '#main/config/env.ts';
import {
  authoriseConnector,
  authoriseGoogleApi,
  authoriseSupabase,
  renewGoogleApi,
  signInWithGoogle,
} from '#main/modules/auth/sign-in-flows.ts';
import { stopAllCommands } from '#main/modules/bash/stop-all-commands.ts';
import { clearAll, getTokens, getUserInfo, setTokens, setUserInfo } from '#main/modules/store/settings-store.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { logger } from '#main/utils/logger.ts';
import { send } from '#main/utils/send.ts';
import { windowManager } from '#main/windows/window-manager.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupAuthIPC(getMainWindow: () => BrowserWindow | undefined) {
  handle(authBridge, {
    googleOAuth: () => signInWithGoogle(getMainWindow()),
    googleApiOAuth: (_caller, params) => {
      mustBe('record', { params });
      return params.isSilent ? renewGoogleApi(params.api) : authoriseGoogleApi(params.api, getMainWindow());
    },
    supabaseOAuth: (_caller, params) => {
      mustBe('record', { params });
      mustBe('text', { authUrl: params.authUrl });
      return authoriseSupabase(params, getMainWindow());
    },
    mcpOAuth: (_caller, params) => {
      mustBe('record', { params });
      mustBe('text', { authUrl: params.authUrl, callbackUrlPrefix: params.callbackUrlPrefix });
      return authoriseConnector(params, getMainWindow());
    },

    checkAuthStatus: () =>
      getTokens().accessToken ? { isLoggedIn: true, user: getUserInfo() } : { isLoggedIn: false },

    logout: async () => {
      stopAllCommands();
      clearAll();
      send(getTabController().getActivePage(), authBridge.onLoggedOut);
      await windowManager.switchToLoginWindow();
      return { success: true };
    },

    navigateToLogin: async (_caller, source) => {
      logger.info(`[Auth] navigateToLogin triggered, source: ${source || 'unknown'}`);
      await windowManager.switchToLoginWindow();
      return { success: true };
    },

    loginComplete: async (_caller, user) => {
      // Elsewhere the tokens come with the link that ends the sign-in in the browser.
      if (isZh && user?.token) {
        const { token, ...profile } = user;
        setTokens({ accessToken: token });
        setUserInfo(profile);
        await delay(200);
      }
      await windowManager.switchToMainWindow();
      return { success: true };
    },
  });
}
