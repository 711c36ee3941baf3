import type { GlobalAccessShortcut, InterfaceLanguage, ThemeChoice } from '../records/settings.ts';
import type { Done, Outcome } from './outcome.ts';
import { operation } from './table.ts';

export const desktopSettingsBridge = {
  setTrayVisible: operation<(visible: boolean) => Outcome>('settings:set-tray-visible'),
  getTrayVisible: operation<() => boolean>('settings:get-tray-visible'),
  setRunOnStartup: operation<(enabled: boolean) => Outcome>('settings:set-run-on-startup'),
  getRunOnStartup: operation<() => boolean>('settings:get-run-on-startup'),
  setGlobalAccessShortcut: operation<(shortcut: GlobalAccessShortcut) => Outcome>('settings:set-global-shortcut'),
  getGlobalAccessShortcut: operation<() => GlobalAccessShortcut>('settings:get-global-shortcut'),
  openNotificationSettings: operation<() => Done>('settings:open-notification-settings'),
  /** The pages keep the choice; the shell follows, so that windows open in its colours. */
  setTheme: operation<(theme: ThemeChoice) => Outcome>('settings:set-theme'),
  setLanguage: operation<(language: InterfaceLanguage) => Outcome<{ requiresRestart: true }>>('settings:set-language'),
};
