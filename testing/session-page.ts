import { vi } from 'vitest';
import { notificationBridge, type NotificationOptions } from '#contract/bridge/notification.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { type Service, startService } from '#service/start-service.ts';
import { fetchInNode } from './fetch-in-node.ts';
import { openNodePage } from './node-page.ts';
import { ScriptedShell } from './scripted-shell.ts';

/** A signed-in page without views, with a store and a development service of its own. */
export async function openSessionPage(): Promise<{
  readonly service: Service;
  readonly shell: ScriptedShell;
  /** What the system showed to the user. */
  readonly notifications: NotificationOptions[];
}> {
  const service = await startService();
  const notifications: NotificationOptions[] = [];
  const shell = new ScriptedShell()
    .answer(proxyBridge, { proxyFetch: (_caller, options) => fetchInNode(options) })
    .answer(storageBridge, { setTokens: () => ({ success: true }) })
    .answer(notificationBridge, {
      showNotification: (_caller, notification) => {
        notifications.push(notification);
        return { success: true };
      },
    });
  openNodePage(shell.globals({ serviceOrigin: service.origin }));
  vi.spyOn(console, 'error').mockImplementation(() => {});
  keepStore(buildStore(pageReducers));
  setToken(service.signIn().accessToken);
  return { service, shell, notifications };
}
