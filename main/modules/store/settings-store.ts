import { existsSync, readFileSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import Conf from 'conf';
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
import {
  buildLanguage,
  defaultLocalStorageConfig,
  getDefaultShortcut,
  getDefaultWorkingDirectory,
  makeDefaultConfig,
} from './default-config.ts';
import { noteStartProblem } from './start-problems.ts';
import { decrypt, type Encrypted, encrypt } from './token-cipher.ts';

interface StoredRecords {
  /** Earlier versions stored the plain record. */
  tokens: AuthTokens | Encrypted;
  user: StoredUser;
  config: Partial<DesktopConfig>;
  localStorageConfig: Partial<LocalStorageConfig>;
}
interface OpenStore {
  readonly file: Conf<StoredRecords>;
  readonly defaultConfig: DesktopConfig;
}

const NOT_SAVED = {
  en: 'Your settings cannot be saved. Is the disk full?',
  zh: '无法保存设置，磁盘是否已满？',
};

const inDataFolder = (name: string) => join(app.getPath('userData'), name);
const keyPath = () => inDataFolder(`${STORE_NAME}.key`);
const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);

/** A file that cannot be read would stop every start: it is kept under another name. */
function setDamagedFileAside(path: string) {
  if (!existsSync(path)) return;
  try {
    if (!isRecord(JSON.parse(readFileSync(path, 'utf8')))) throw new Error('The file holds no record');
  } catch (error) {
    const keptPath = `${path}.damaged-${Date.now()}`;
    renameSync(path, keptPath);
    noteStartProblem(
      {
        en: `Your settings could not be read and start anew. The damaged file was kept as ${keptPath}`,
        zh: `无法读取设置，已恢复默认值。损坏的文件保存在 ${keptPath}`,
      },
      error,
    );
  }
}

function openStore(): OpenStore {
  const defaultConfig = makeDefaultConfig();
  const defaults: StoredRecords = {
    tokens: {},
    user: {},
    config: defaultConfig,
    localStorageConfig: defaultLocalStorageConfig,
  };
  try {
    setDamagedFileAside(inDataFolder(`${STORE_NAME}.json`));
  } catch (error) {
    noteStartProblem(NOT_SAVED, error);
  }
  const file = new Conf<StoredRecords>({
    cwd: app.getPath('userData'),
    configName: STORE_NAME,
    configFileMode: 0o600,
    accessPropertiesByDotNotation: false,
    clearInvalidConfig: true,
  });
  const stored = file.store;
  try {
    if (Object.keys(defaults).some((key) => !(key in stored))) file.store = { ...defaults, ...stored };
  } catch (error) {
    noteStartProblem(NOT_SAVED, error);
  }
  return { file, defaultConfig };
}

let store: OpenStore | undefined;
const open = () => (store ??= openStore());

function read<Key extends keyof StoredRecords>(key: Key): Partial<StoredRecords[Key]> {
  const value = open().file.get(key);
  return isRecord(value) ? value : {};
}

function write<Key extends keyof StoredRecords>(key: Key, value: StoredRecords[Key]) {
  const { file } = open();
  file.store = { ...file.store, [key]: value };
}

export function getTokens(): AuthTokens {
  const tokens = read('tokens');
  if (!('data' in tokens)) return tokens as AuthTokens;
  try {
    return JSON.parse(decrypt(tokens as Encrypted, keyPath())) as AuthTokens;
  } catch (error) {
    logger.warn({ msg: '[Storage] The stored sign-in cannot be read:', error });
    return {};
  }
}

/** Replaces the whole record. */
export const setTokens = (tokens: AuthTokens) => write('tokens', encrypt(JSON.stringify(tokens), keyPath()));
export const clearTokens = () => write('tokens', {});
export const isLoggedIn = () => Boolean(getTokens().accessToken);

export const getUserInfo = (): StoredUser => read('user');
export const setUserInfo = (patch: StoredUser) => write('user', { ...getUserInfo(), ...patch });
export const clearUserInfo = () => write('user', {});

/** The stored configuration, with a working folder that exists and a record of shortcuts. */
export function getDesktopConfig(): DesktopConfig {
  const stored = read('config');
  const repairs: Partial<DesktopConfig> = {};
  if (!stored.workingDirectory || !existsSync(stored.workingDirectory)) {
    repairs.workingDirectory = getDefaultWorkingDirectory();
  }
  if (!stored.globalAccessShortcut) repairs.globalAccessShortcut = getDefaultShortcut();
  const config = { ...stored, ...repairs } as DesktopConfig;
  if (!isDeepStrictEqual(config, stored)) {
    try {
      write('config', config);
    } catch (error) {
      noteStartProblem(NOT_SAVED, error);
    }
  }
  return config;
}
export const setDesktopConfig = (patch: Partial<DesktopConfig>) => write('config', { ...getDesktopConfig(), ...patch });
export const clearDesktopConfig = () => write('config', open().defaultConfig);

export const getLocalStorageConfig = (): Partial<LocalStorageConfig> => read('localStorageConfig');
export const setLocalStorageConfig = (patch: Partial<LocalStorageConfig>) =>
  write('localStorageConfig', { ...getLocalStorageConfig(), ...patch });
export const clearLocalStorageConfig = () => write('localStorageConfig', defaultLocalStorageConfig);

export function clearAll() {
  clearTokens();
  clearUserInfo();
  clearLocalStorageConfig();
  clearDesktopConfig();
}

/** The language of a page that is loading: the stored one, else the build's. */
export function getPageLanguage(): InterfaceLanguage | (string & {}) {
  return getDesktopConfig().language || buildLanguage;
}
