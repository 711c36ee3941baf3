import { existsSync, readFileSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import { app } from 'electron';
import type { AuthTokens, DesktopConfig, LocalStorageConfig, StoredUser } from '#contract/records/settings.ts';
import { STORE_NAME } from '#main/config/variant.ts';
import { logger } from '#main/utils/logger.ts';
import { defaultLocalStorageConfig, makeDefaultConfig } from './default-config.ts';
import { savePrivateFile, writeInPlace } from './save-private-file.ts';
import { repairFields } from './repair-fields.ts';
import { noteStartProblem } from './start-problems.ts';
import type { Encrypted } from './token-cipher.ts';

export interface StoredRecords {
  /** Earlier versions stored the plain record. */
  readonly tokens: AuthTokens | Encrypted;
  readonly user: StoredUser;
  readonly config: Partial<DesktopConfig>;
  readonly localStorageConfig: Partial<LocalStorageConfig>;
}
interface OpenFile {
  readonly defaults: StoredRecords;
  records: StoredRecords;
}

const getPath = () => join(app.getPath('userData'), `${STORE_NAME}.json`);
const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);

/** A file that cannot be read would stop every start: it is kept under another name. */
function readFile(path: string): Partial<StoredRecords> {
  if (!existsSync(path)) return {};
  try {
    const stored: unknown = JSON.parse(readFileSync(path, 'utf8'));
    if (isRecord(stored)) return stored as Partial<StoredRecords>;
    throw new Error('The file holds no record');
  } catch (error) {
    const keptPath = `${path}.damaged-${Date.now()}`;
    renameSync(path, keptPath);
    const en = `Your settings could not be read and start anew. The damaged file was kept as ${keptPath}`;
    noteStartProblem({ en, zh: `无法读取设置，已恢复默认值。损坏的文件保存在 ${keptPath}` }, error);
    return {};
  }
}

/** For changes that nobody asked for: a full disk must not stop the start. */
export function tryToSave(save: () => void) {
  try {
    save();
  } catch (error) {
    noteStartProblem(
      { en: 'Your settings cannot be saved. Is the disk full?', zh: '无法保存设置，磁盘是否已满？' },
      error,
    );
  }
}

const format = (records: StoredRecords) => JSON.stringify(records, null, 2);
const writeFile = (records: StoredRecords) => savePrivateFile(getPath(), format(records));

function openFile(): OpenFile {
  const defaults: StoredRecords = {
    tokens: {},
    user: {},
    config: makeDefaultConfig(),
    localStorageConfig: defaultLocalStorageConfig,
  };
  let stored: Partial<StoredRecords> = {};
  tryToSave(() => (stored = readFile(getPath())));
  const records = repairFields({ ...defaults, ...stored }, defaults);
  if (Object.keys(records).length > Object.keys(stored).length) tryToSave(() => writeFile(records));
  return { defaults, records };
}

let file: OpenFile | undefined;
/** Opened by the first question, as the defaults ask the system for its language. */
const open = () => (file ??= openFile());

export function readRecord<Key extends keyof StoredRecords>(key: Key): Partial<StoredRecords[Key]> {
  const record = open().records[key];
  return isRecord(record) ? record : {};
}

export function writeRecord<Key extends keyof StoredRecords>(key: Key, record: StoredRecords[Key]) {
  const opened = open();
  const records = { ...opened.records, [key]: record };
  writeFile(records);
  opened.records = records;
}

/**
 * Gives records the values that they had for a new user. Nobody may be kept from signing out, so this always takes effect
 * here, and on a full disk the file is written over where it lies, which needs no room.
 */
export function resetRecords(...keys: (keyof StoredRecords)[]) {
  const opened = open();
  const reset = Object.fromEntries(keys.map((key) => [key, opened.defaults[key]]));
  opened.records = { ...opened.records, ...reset };
  try {
    writeFile(opened.records);
  } catch (error) {
    logger.warn({ msg: '[Storage] The settings are written over in place:', error });
    writeInPlace(getPath(), format(opened.records));
  }
}
