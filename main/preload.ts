import { contextBridge, ipcRenderer, webUtils } from 'electron';
import { createBridge, type PathForFile, type Transport } from '#contract/bridge/bridge.ts';
import type { DesktopPlatform } from '#contract/bridge/desktop-platform.ts';
import { LANGUAGE_CHANNEL } from '#contract/bridge/storage.ts';

function getPathForFile(file: unknown): PathForFile {
  try {
    return { success: true, path: webUtils.getPathForFile(file as Parameters<typeof webUtils.getPathForFile>[0]) };
  } catch (error) {
    console.error('[bridge] getPathForFile error:', error);
    return { success: false, path: null, error: (error as Error).message || 'Unknown error' };
  }
}

/** The stored language; null when the shell does not take this page for its own. */
function askLanguage(): unknown {
  try {
    return ipcRenderer.sendSync(LANGUAGE_CHANNEL);
  } catch {
    return undefined;
  }
}

function describePlatform(language: unknown): DesktopPlatform {
  const { APP_BUILD_ENV: buildEnv, APP_RUN_MODE, APP_SERVICE_ORIGIN } = process.env;
  const isLocalBuild = buildEnv === 'dev' || buildEnv === 'development' || buildEnv === 'test';
  return {
    platform: process.platform,
    arch: process.arch,
    isDesktopShell: true,
    buildEnv,
    isDev: APP_RUN_MODE === 'development',
    edition: process.env.APP_LOCALE === 'zh' ? 'china' : 'global',
    locale: language === 'en' || language === 'zh' ? language : process.env.APP_LOCALE || 'en',
    ...(isLocalBuild && APP_SERVICE_ORIGIN ? { serviceOrigin: APP_SERVICE_ORIGIN } : {}),
  };
}

const transport: Transport = {
  invoke: (channel, args) => ipcRenderer.invoke(channel, ...args),
  subscribe: (channel, listener) => {
    const onMessage = (_event: unknown, payload: unknown) => listener(payload);
    ipcRenderer.on(channel, onMessage);
    return () => void ipcRenderer.removeListener(channel, onMessage);
  },
};

const language = askLanguage();
if (language !== null) {
  const { desktopAPI, ...others } = createBridge(transport, { getPathForFile });
  const globals = { desktopAPI, desktopPlatform: describePlatform(language), ...others };
  for (const [name, object] of Object.entries(globals)) contextBridge.exposeInMainWorld(name, object);
}
