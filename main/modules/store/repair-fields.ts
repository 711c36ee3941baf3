import type { DesktopConfig, LocalStorageConfig, ThemeChoice } from '#contract/records/settings.ts';
import type { StoredRecords } from './settings-file.ts';

type Check = (value: unknown) => boolean;
type Checks<Fields> = { readonly [Name in keyof Required<Fields>]: Check };

const isBoolean: Check = (value) => typeof value === 'boolean';
const isNumber: Check = (value) => typeof value === 'number';
const isText: Check = (value) => typeof value === 'string';
const isTextList: Check = (value) => Array.isArray(value) && value.every(isText);
export const isRecord: Check = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);

export const isThemeChoice = (value: unknown): value is ThemeChoice =>
  value === 'light' || value === 'dark' || value === 'system';

const configChecks: Checks<DesktopConfig> = {
  language: (value) => value === 'en' || value === 'zh',
  theme: isThemeChoice,
  workingDirectory: isText,
  menuBarVisible: isBoolean,
  runOnStartup: isBoolean,
  globalAccessShortcut: (value) => isRecord(value) && Object.values(value as object).every(isText),
  recentWorkspaces: isTextList,
  maxRecentWorkspaces: isNumber,
  enableTabDevTools: isBoolean,
  swimLaneName: isText,
  chatPermissions: isRecord,
  maxChatPermissions: isNumber,
  commandAllowList: isTextList,
  filePermissionList: isTextList,
  permissionAccount: isText,
  permissionsOfOthers: isRecord,
  workspaceTrustConfirmCount: isNumber,
};
const localStorageChecks: Checks<LocalStorageConfig> = {
  showWebChatHistoryTips: isBoolean,
  isOnboardingCompleted: isBoolean,
};

/** The record, in which fields of a wrong type have their defaults. Fields that nobody here knows stay. */
function repair<Fields extends object>(record: Fields, defaults: Fields, checks: Record<string, Check>): Fields {
  const known = defaults as Record<string, unknown>;
  const fields = Object.entries(isRecord(record) ? record : defaults).map(([name, value]) => [
    name,
    checks[name]?.(value) === false ? known[name] : value,
  ]);
  return Object.fromEntries(fields) as Fields;
}

/** The file may have been edited by hand, or written by another version: one wrong field must not stop every start. */
export const repairFields = (records: StoredRecords, defaults: StoredRecords): StoredRecords => ({
  ...records,
  config: repair(records.config, defaults.config, configChecks),
  localStorageConfig: repair(records.localStorageConfig, defaults.localStorageConfig, localStorageChecks),
});
