import type { BrowserWindow } from 'electron';
import { windowBridge } from '#contract/bridge/window.ts';
import { isProd } from '#main/config/env.ts';
import {
  MAIN_WINDOW_HEIGHT,
  MAIN_WINDOW_MIN_HEIGHT,
  MAIN_WINDOW_MIN_WIDTH,
  MAIN_WINDOW_WIDTH,
} from '#main/config/windows.ts';
import { setupMenu } from '#main/modules/menu/menu.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { send } from '#main/utils/send.ts';
import { buildWindow } from './build-window.ts';
import { createLogViewerWindow } from './log-viewer.ts';
import { createMiniChatWindow, keepMiniChatReady } from './mini-chat.ts';
import { showWindow } from './show-window.ts';
import type { WindowContext } from './window-types.ts';

export const installMainMenu = (window: BrowserWindow) =>
  setupMenu({ showMainWindow: () => showWindow(window), createMiniChatWindow, createLogViewerWindow });

/** The main window: its own page is the tab strip, and the tab host lays the tabs over the rest. */
export async function createAppWindow(context: WindowContext) {
  const options = {
    width: MAIN_WINDOW_WIDTH,
    height: MAIN_WINDOW_HEIGHT,
    minWidth: MAIN_WINDOW_MIN_WIDTH,
    minHeight: MAIN_WINDOW_MIN_HEIGHT,
    autoHideMenuBar: isProd && process.platform !== 'darwin',
  };
  await buildWindow(context, 'main', '/main', options, (window) => {
    const page = window.webContents;
    window.on('maximize', () => send(page, windowBridge.onMaximizedChanged, true));
    window.on('unmaximize', () => send(page, windowBridge.onMaximizedChanged, false));
    window.on('enter-full-screen', () => send(page, windowBridge.onFullScreenChanged, true));
    window.on('leave-full-screen', () => send(page, windowBridge.onFullScreenChanged, false));
    window.on('focus', () => {
      for (const tab of getTabController().getPages()) send(tab, windowBridge.onWindowFocused);
    });
    window.on('close', (event) => {
      if (!getTabController().mayClose()) event.preventDefault();
    });
    keepMiniChatReady(window);
    installMainMenu(window);
  });
}
