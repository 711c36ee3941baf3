import type { GlobalAccessShortcut, InterfaceLanguage } from '../records/settings.ts';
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
  setLanguage: operation<(language: InterfaceLanguage) => Outcome<{ requiresRestart: true }>>('settings:set-language'),
};
