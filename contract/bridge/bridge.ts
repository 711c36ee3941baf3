import { authBridge } from './auth.ts';
import { bashBridge } from './bash.ts';
import { browserBridge } from './browser.ts';
import { deepLinkBridge } from './deep-link.ts';
import { deployBridge } from './deploy.ts';
import { desktopSettingsBridge } from './desktop-settings.ts';
import { dialogBridge } from './dialogs.ts';
import { fileBridge } from './file.ts';
import { logViewerBridge } from './log-viewer.ts';
import { loggerBridge } from './logger.ts';
import { miniChatBridge } from './mini-chat.ts';
import { notificationBridge } from './notification.ts';
import { proxyBridge } from './proxy.ts';
import { screenshotBridge } from './screenshot.ts';
import { servedPageBridge } from './served-pages.ts';
import { storageBridge } from './storage.ts';
import { systemBridge } from './system.ts';
import type { Api } from './table.ts';
import { tabBridge } from './tabs.ts';
import { toolCallBridge } from './tool-calls.ts';
import { updaterBridge } from './updater.ts';
import { websiteBridge } from './website.ts';
import { windowBridge } from './window.ts';

/** The global objects of a page, in the order in which they are exposed; an object may join several domains. */
export const BRIDGE = {
  desktopAPI: {
    ...systemBridge,
    ...windowBridge,
    ...authBridge,
    ...proxyBridge,
    ...dialogBridge,
    ...storageBridge,
    ...desktopSettingsBridge,
    ...miniChatBridge,
    ...screenshotBridge,
    ...notificationBridge,
  },
  browserAPI: browserBridge,
  updaterAPI: updaterBridge,
  deepLinkAPI: deepLinkBridge,
  tabAPI: tabBridge,
  toolCallAPI: toolCallBridge,
  bashToolAPI: bashBridge,
  fileToolAPI: { ...fileBridge, ...servedPageBridge },
  websiteToolAPI: websiteBridge,
  loggerAPI: loggerBridge,
  deployAPI: deployBridge,
  logViewerAPI: logViewerBridge,
};

export type PathForFile = { success: true; path: string } | { success: false; path: null; error: string };

/** Answered inside the page's own process, at once. */
export interface LocalOperations {
  /** `file` is a File object of the page, from a drop or a file input. */
  readonly getPathForFile: (file: unknown) => PathForFile;
}

export type Bridge = { readonly [K in keyof typeof BRIDGE]: Api<(typeof BRIDGE)[K]> } & {
  readonly desktopAPI: LocalOperations;
};

export interface Transport {
  readonly invoke: (channel: string, args: unknown[]) => Promise<unknown>;
  readonly subscribe: (channel: string, listener: (payload: unknown) => void) => () => void;
}

/** Builds the global objects over any transport: Electron's messages in the preload script, a scripted shell in tests. */
export function createBridge({ invoke, subscribe }: Transport, local: LocalOperations): Bridge {
  const objects: Record<string, Record<string, unknown>> = {};
  for (const [name, table] of Object.entries(BRIDGE)) {
    objects[name] = {};
    for (const [key, entry] of Object.entries(table)) {
      objects[name][key] =
        entry.kind === 'operation'
          ? (...args: unknown[]) => invoke(entry.channel, args)
          : (listener: (payload: unknown) => void) => subscribe(entry.channel, listener);
    }
  }
  Object.assign(objects.desktopAPI as object, local);
  return objects as unknown as Bridge;
}
