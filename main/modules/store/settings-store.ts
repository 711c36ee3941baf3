import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import { app } from 'electron';
import type {
  AuthTokens,
  DesktopConfig,
  InterfaceLanguage,
  LocalStorageConfig,
  StoredUser,
} from '#contract/records/settings.ts';
import { STORE_NAME } from '#main/config/variant.ts';
import { logger } from '#main/utils/logger.ts';
import { buildLanguage, getDefaultShortcut, getDefaultWorkingDirectory } from './default-config.ts';
import { switchPermissions } from './permission-lists.ts';
import { readRecord, resetRecords, tryToSave, writeRecord } from './settings-file.ts';
import { decrypt, type Encrypted, encrypt } from './token-cipher.ts';

const getKeyPath = () => join(app.getPath('userData'), `${STORE_NAME}.key`);

export function getTokens(): AuthTokens {
  const tokens = readRecord('tokens');
  if (!('data' in tokens)) return tokens as AuthTokens;
  try {
    return JSON.parse(decrypt(tokens as Encrypted, getKeyPath())) as AuthTokens;
  } catch (error) {
    logger.warn({ msg: '[Storage] The stored sign-in cannot be read:', error });
    return {};
  }
}

/** Replaces the whole record. */
export const setTokens = (tokens: AuthTokens) => writeRecord('tokens', encrypt(JSON.stringify(tokens), getKeyPath()));
export const clearTokens = () => resetRecords('tokens');
export const isLoggedIn = () => Boolean(getTokens().accessToken);

export const getUserInfo = (): StoredUser => readRecord('user');
export function setUserInfo(patch: StoredUser) {
  writeRecord('user', { ...getUserInfo(), ...patch });
  const { permissionAccount } = getDesktopConfig();
  const account = patch.realUserID;
  if (account && account !== permissionAccount) setDesktopConfig(switchPermissions(getDesktopConfig(), account));
}
export const clearUserInfo = () => resetRecords('user');

/** The stored configuration, with a working folder that exists and a record of shortcuts. */
export function getDesktopConfig(): DesktopConfig {
  const stored = readRecord('config');
  const hasFolder = stored.workingDirectory && existsSync(stored.workingDirectory);
  const config = {
    ...stored,
    workingDirectory: hasFolder ? stored.workingDirectory : getDefaultWorkingDirectory(),
    globalAccessShortcut: stored.globalAccessShortcut ?? getDefaultShortcut(),
  } as DesktopConfig;
  if (!isDeepStrictEqual(config, stored)) tryToSave(() => writeRecord('config', config));
  return config;
}
export const setDesktopConfig = (patch: Partial<DesktopConfig>) =>
  writeRecord('config', { ...getDesktopConfig(), ...patch });
export const clearDesktopConfig = () => resetRecords('config');

export const getLocalStorageConfig = (): Partial<LocalStorageConfig> => readRecord('localStorageConfig');
export const setLocalStorageConfig = (patch: Partial<LocalStorageConfig>) =>
  writeRecord('localStorageConfig', { ...getLocalStorageConfig(), ...patch });
export const clearLocalStorageConfig = () => resetRecords('localStorageConfig');

export const clearAll = () => resetRecords('tokens', 'user', 'localStorageConfig', 'config');

/** The language of a page that is loading: the stored one, else the build's. */
export const getPageLanguage = (): InterfaceLanguage => getDesktopConfig().language || buildLanguage;
