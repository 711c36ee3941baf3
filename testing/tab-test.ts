import { authBridge } from '#contract/bridge/auth.ts';
import { fileBridge } from '#contract/bridge/file.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { windowBridge } from '#contract/bridge/window.ts';
import type { DesktopConfig } from '#contract/records/settings.ts';
import { type Service, startService } from '#service/start-service.ts';
import { fetchInNode } from './fetch-in-node.ts';
import { installShell, test as pageTest } from './page-test.ts';
import { ScriptedShell } from './scripted-shell.ts';

export { expect } from '@playwright/test';

const done = { success: true } as const;

/** Tests of the built pages of a tab: signed in, with a service of its own and a scripted shell behind it. */
export const test = pageTest.extend<{ service: Service }>({
  // Playwright reads the names of the fixtures between the braces.
  // oxlint-disable-next-line no-empty-pattern
  service: async ({}, use) => {
    const service = await startService();
    await use(service);
    await service.close();
  },
  shell: async ({ page, service }, use) => {
    let tokens = service.signIn();
    const shell = new ScriptedShell()
      .answer(proxyBridge, { proxyFetch: (_caller, request) => fetchInNode(request) })
      .answer(authBridge, { navigateToLogin: () => done })
      .answer(fileBridge, {
        resolvePaths: (_caller, { paths }) => ({ success: true, duration: 0, paths, exists: paths.map(() => true) }),
      })
      .answer(systemBridge, { getSystemLocale: () => 'en-US' })
      .answer(windowBridge, { isMaximized: () => false, isFullScreen: () => false, openExternal: () => done })
      .answer(storageBridge, {
        getTokens: () => tokens,
        setTokens: (_caller, given) => {
          tokens = { ...tokens, ...given };
          return done;
        },
        clearTokens: () => done,
        setUser: () => done,
        clearUser: () => done,
        getDesktopConfig: () => ({ workingDirectory: '/home/robin/projects' }) as DesktopConfig,
        getLocalStorageConfig: () => ({ showWebChatHistoryTips: false }),
      })
      .answer(tabBridge, {
        findTabByParentChatId: () => ({ success: true, tabId: null }),
        setParentChatId: () => done,
        activateTab: () => done,
        reportDrawn: () => done,
        reportUnsaved: () => done,
        mayCloseAll: () => done,
        createTab: () => ({ success: true, tabId: 'new' }),
      });
    await installShell(page, shell, { serviceOrigin: service.origin });
    await use(shell);
  },
});
