import type { BrowserWindow } from 'electron';
import { windowBridge } from '#contract/bridge/window.ts';
import { getPageURL } from '#main/config/routes.ts';
import { noteOpenedAddress } from '#main/modules/deeplink/expected-sign-in.ts';
import { openOutside } from '#main/utils/open-outside.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupWindowIPC(getMainWindow: () => BrowserWindow | undefined) {
  handle(windowBridge, {
    openExternal: async (caller, url) => {
      mustBe('text', { url });
      // A link in an answer can lead there, too, and begins no sign-in.
      if (caller.getURL().startsWith(getPageURL('/login'))) noteOpenedAddress(url);
      await openOutside(url);
      return { success: true };
    },
    windowMinimize: () => getMainWindow()?.minimize(),
    windowMaximize: () => {
      const window = getMainWindow();
      if (window?.isMaximized()) window.unmaximize();
      else window?.maximize();
      return window?.isMaximized();
    },
    windowClose: () => getMainWindow()?.close(),
    isMaximized: () => getMainWindow()?.isMaximized(),
    isFullScreen: () => getMainWindow()?.isFullScreen(),
  });
}
