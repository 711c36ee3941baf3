import { app } from './application/app.ts';
import { ipcMain } from './contents/ipc-main.ts';
import { WebContents } from './contents/web-contents.ts';
import { sessions, WebSession } from './contents/web-session.ts';
import { clipboard } from './desktop/clipboard.ts';
import { dialog } from './desktop/dialog.ts';
import './desktop/downloads.ts';
import { globalShortcut } from './desktop/global-shortcut.ts';
import { Menu, MenuItem } from './desktop/menu.ts';
import './desktop/page-dialogs.ts';
import { NativeImage } from './images/native-image.ts';
import { nativeTheme } from './desktop/native-theme.ts';
import { net } from './desktop/net.ts';
import { Notification } from './desktop/notification.ts';
import { powerMonitor, powerSaveBlocker } from './desktop/power-monitor.ts';
import { safeStorage } from './desktop/safe-storage.ts';
import { screen } from './desktop/screen.ts';
import { shell } from './desktop/shell.ts';
import { systemPreferences } from './desktop/system-preferences.ts';
import { Tray } from './desktop/tray.ts';
import { savePicturesTo } from './pictures.ts';
import { protocol } from './server/protocol.ts';
import { BaseWindow } from './windows/base-window.ts';
import { BrowserWindow } from './windows/browser-window.ts';
import './windows/hidden-page.ts';
import './testing.ts';
import { View } from './windows/view.ts';
import { WebContentsView } from './windows/web-contents-view.ts';

const session = {
  get defaultSession() {
    return sessions.defaultSession;
  },
  fromPartition: (name: string) => sessions.fromPartition(name),
  Session: WebSession,
};

/** What the application gets for `require('electron')`. Each part is checked against Electron's own type where it stands. */
export const electron = {
  app,
  BaseWindow,
  BrowserWindow,
  clipboard,
  dialog,
  globalShortcut,
  ipcMain,
  Menu,
  MenuItem,
  nativeImage: NativeImage,
  nativeTheme,
  net,
  Notification,
  powerMonitor,
  powerSaveBlocker,
  protocol,
  safeStorage,
  screen,
  session,
  shell,
  systemPreferences,
  Tray,
  View,
  webContents: WebContents,
  WebContentsView,
} satisfies { [Name in keyof typeof import('electron')]?: unknown };

const { RUNTIME_PICTURES } = process.env;
if (RUNTIME_PICTURES) savePicturesTo(RUNTIME_PICTURES);
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => app.quit());
