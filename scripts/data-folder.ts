import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { AuthTokens, DesktopConfig, LocalStorageConfig } from '../contract/records/settings.ts';

/**
 * Makes a new data folder whose settings are the application's defaults, but without the developer tools that test
 * builds open beside every tab. A folder with settings stays as it is.
 */
export function prepareDataFolder(
  folder: string,
  home: string,
  changes: Partial<DesktopConfig> = {},
  records: { tokens?: AuthTokens; localStorageConfig?: LocalStorageConfig } = {},
): void {
  mkdirSync(folder, { recursive: true });
  const isChinaEdition = process.env.APP_LOCALE === 'zh';
  const file = join(folder, `orbisk-agent${isChinaEdition ? '-cn' : ''}-config-test.json`);
  if (existsSync(file)) return;
  const config: DesktopConfig = {
    language: isChinaEdition || /^zh/i.test(process.env.LC_ALL ?? process.env.LANG ?? '') ? 'zh' : 'en',
    workingDirectory: join(home, '.orbisk-agent-test', 'projects'),
    menuBarVisible: true,
    runOnStartup: true,
    globalAccessShortcut: { miniChatCreate: 'Alt+A' },
    recentWorkspaces: [],
    maxRecentWorkspaces: 3,
    enableTabDevTools: false,
    swimLaneName: '',
    chatPermissions: {},
    maxChatPermissions: 50,
    ...changes,
  };
  writeFileSync(file, JSON.stringify({ ...records, config }, null, 2), { mode: 0o600 });
}
