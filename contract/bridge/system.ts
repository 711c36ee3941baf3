import { event, operation } from './table.ts';
import type { Outcome } from './outcome.ts';

export type SystemTheme = 'dark' | 'light';
export type UploadLogAnswer = Outcome<{ path: string; uploadId: string }>;

export const systemBridge = {
  getSystemTheme: operation<() => SystemTheme>('system:get-theme'),
  /** Such as "de-AT": how the user writes dates, whatever the language of the interface. */
  getSystemLocale: operation<() => string>('system:get-locale'),
  openDir: operation<(dirPath: string) => Outcome>('system:open-dir'),
  createDir: operation<(dirPath: string) => Outcome>('system:create-dir'),
  openFileInFolder: operation<(filePath: string) => Outcome>('system:open-file-in-folder'),
  openLogFile: operation<() => Outcome<{ path: string }>>('system:open-log-file'),
  getLogFilePath: operation<() => string>('system:get-log-file-path'),
  uploadLog: operation<() => UploadLogAnswer>('system:upload-log'),
  /** Answers only when the user stays, with work that is not saved. */
  relaunch: operation<() => Outcome>('system:relaunch'),

  onSystemThemeChanged: event<SystemTheme>('system:theme-changed'),
  /** The machine has slept: connections may have died meanwhile without a word. */
  onWakeUp: event('system:wake-up'),
  onMenuNewChat: event('menu:new-chat'),
  onMenuOpenSettings: event('menu:open-settings'),
};
