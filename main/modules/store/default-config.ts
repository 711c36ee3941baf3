import { mkdirSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { app } from 'electron';
import type {
  DesktopConfig,
  GlobalAccessShortcut,
  InterfaceLanguage,
  LocalStorageConfig,
} from '#contract/records/settings.ts';
import { isEn, isStaging, isTest } from '#main/config/env.ts';
import { DEFAULT_SHORTCUT, SHORTCUT_KEYS } from '#main/config/shortcuts.ts';
import { AGENT_DIR_NAME } from '#main/config/variant.ts';
import { noteStartProblem } from './start-problems.ts';

/** The language that a build speaks when nobody chose one. */
export const buildLanguage: InterfaceLanguage = isEn ? 'en' : 'zh';

export function getDefaultLanguage(): InterfaceLanguage {
  const systemLocale = app.getSystemLocale().toLowerCase();
  if (systemLocale.startsWith('zh')) return 'zh';
  return systemLocale.startsWith('en') ? 'en' : buildLanguage;
}

/** Makes the folder when it is missing; where that fails, the next one to need it tries again. */
export function getDefaultWorkingDirectory(): string {
  const folder = join(homedir(), AGENT_DIR_NAME, 'projects');
  try {
    mkdirSync(folder, { recursive: true });
  } catch (error) {
    noteStartProblem(
      { en: `The working folder ${folder} cannot be created`, zh: `无法创建工作文件夹 ${folder}` },
      error,
    );
  }
  return folder;
}

export const getDefaultShortcut = (): GlobalAccessShortcut => ({
  [SHORTCUT_KEYS.MINI_CHAT_CREATE]: DEFAULT_SHORTCUT.MINI_CHAT_CREATE,
});

export const makeDefaultConfig = (): DesktopConfig => ({
  language: getDefaultLanguage(),
  workingDirectory: getDefaultWorkingDirectory(),
  menuBarVisible: true,
  runOnStartup: true,
  globalAccessShortcut: getDefaultShortcut(),
  recentWorkspaces: [],
  maxRecentWorkspaces: 3,
  enableTabDevTools: isTest || isStaging,
  swimLaneName: '',
  chatPermissions: {},
  maxChatPermissions: 50,
});

export const defaultLocalStorageConfig: LocalStorageConfig = {
  showWebChatHistoryTips: true,
  isOnboardingCompleted: false,
};
