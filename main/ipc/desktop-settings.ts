import { release } from 'node:os';
import { nativeTheme, shell } from 'electron';
import { desktopSettingsBridge } from '#contract/bridge/desktop-settings.ts';
import { registerMiniChatShortcut, unregisterMiniChatShortcut } from '#main/modules/shortcuts/global-shortcuts.ts';
import {
  canStartAtLogin,
  renewStartAtLogin,
  setStartAtLogin,
  startsAtLogin,
} from '#main/modules/startup/start-at-login.ts';
import { isThemeChoice } from '#main/modules/store/repair-fields.ts';
import { isFirstStart } from '#main/modules/store/settings-file.ts';
import { getDesktopConfig, setDesktopConfig } from '#main/modules/store/settings-store.ts';
import { createTray, destroyTray, hasTray } from '#main/modules/tray/tray.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';
import { showMiniChatWindow } from '#main/windows/mini-chat.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

/** A home folder that cannot be written to must not stop the start. */
function tryToRenewStartAtLogin(isWanted: boolean) {
  try {
    renewStartAtLogin(isFirstStart(), isWanted);
  } catch (error) {
    logger.error({ msg: '[Desktop Settings] Failed to set start at login:', error });
  }
}

/** Makes the system follow the stored settings; only the value false turns one off. */
export function initDesktopSettings() {
  const { menuBarVisible, runOnStartup, globalAccessShortcut } = getDesktopConfig();
  if (menuBarVisible !== false) createTray(showMiniChatWindow);
  if (canStartAtLogin()) tryToRenewStartAtLogin(runOnStartup !== false);
  registerMiniChatShortcut(globalAccessShortcut.miniChatCreate, showMiniChatWindow);
}

export function cleanupDesktopSettings() {
  unregisterMiniChatShortcut();
}

function getNotificationSettingsAddress(): string | undefined {
  if (process.platform === 'win32') return 'ms-settings:notifications';
  if (process.platform !== 'darwin') return undefined;
  // From macOS 13 on, whose kernel is 22.
  const pane = Number.parseInt(release(), 10) >= 22 ? 'Notifications-Settings.extension' : 'preference.notifications';
  return `x-apple.systempreferences:com.apple.${pane}`;
}

export function setupDesktopSettingsIPC() {
  handle(desktopSettingsBridge, {
    setTrayVisible: (_caller, visible) => {
      mustBe('boolean', { visible });
      if (!visible) destroyTray();
      else if (!hasTray()) createTray(showMiniChatWindow);
      setDesktopConfig({ menuBarVisible: visible });
      return { success: true };
    },
    getTrayVisible: hasTray,

    setRunOnStartup: (_caller, enabled) => {
      mustBe('boolean', { enabled });
      setStartAtLogin(enabled);
      setDesktopConfig({ runOnStartup: enabled });
      return { success: true };
    },
    getRunOnStartup: startsAtLogin,

    setGlobalAccessShortcut: (_caller, shortcut) => {
      mustBe('record', { shortcut });
      const keys = shortcut.miniChatCreate;
      if (keys !== undefined) mustBe('text', { miniChatCreate: keys });
      if (!registerMiniChatShortcut(keys, showMiniChatWindow)) return failure(`${keys} is taken or not valid`);
      setDesktopConfig({ globalAccessShortcut: shortcut });
      return { success: true };
    },
    getGlobalAccessShortcut: () => getDesktopConfig().globalAccessShortcut,

    openNotificationSettings: async () => {
      const address = getNotificationSettingsAddress();
      if (address) await shell.openExternal(address);
      return { success: true };
    },

    setTheme: (_caller, theme) => {
      if (!isThemeChoice(theme)) return failure('theme must be "light", "dark" or "system"');
      nativeTheme.themeSource = theme;
      if (theme !== getDesktopConfig().theme) setDesktopConfig({ theme });
      return { success: true };
    },

    setLanguage: (_caller, language) => {
      if (language !== 'en' && language !== 'zh') return failure('language must be "en" or "zh"');
      setDesktopConfig({ language });
      return { success: true, requiresRestart: true };
    },
  });
}
