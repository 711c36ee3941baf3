import { existsSync, readFileSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import { app } from 'electron';
import type { AuthTokens, DesktopConfig, LocalStorageConfig, StoredUser } from '#contract/records/settings.ts';
import { STORE_NAME } from '#main/config/variant.ts';
import { logger } from '#main/utils/logger.ts';
import { defaultLocalStorageConfig, makeDefaultConfig } from './default-config.ts';
import { patiently } from './patiently.ts';
import { savePrivateFile, writeInPlace } from './save-private-file.ts';
import { isRecord, repairFields } from './repair-fields.ts';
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
  /** There was no file when the application started. */
  readonly isNew: boolean;
  /** The settings lie in the file all the same, and it must not be written over. */
  isUnread?: boolean;
}

const getPath = () => join(app.getPath('userData'), `${STORE_NAME}.json`);

function parse(content: string): Partial<StoredRecords> | undefined {
  try {
    const stored: unknown = JSON.parse(content);
    return isRecord(stored) ? (stored as Partial<StoredRecords>) : undefined;
  } catch {
    return undefined;
  }
}

function setAside(path: string, reason: 'damaged' | 'unreadable') {
  const keptPath = `${path}.${reason}-${Date.now()}`;
  renameSync(path, keptPath);
  const en = `Your settings could not be read and start anew. The ${reason} file was kept as ${keptPath}`;
  noteStartProblem({ en, zh: `无法读取设置，已恢复默认值。原文件保存在 ${keptPath}` }, reason);
}

/** A file that holds no settings would stop every start: it is kept under another name. */
function readFile(path: string): Partial<StoredRecords> {
  if (!existsSync(path)) return {};
  const read = () => readFileSync(path, 'utf8');
  // Only the start waits.
  const stored = parse(file ? read() : patiently(read));
  if (!stored) patiently(() => setAside(path, 'damaged'));
  return stored ?? {};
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

function openFile(): OpenFile {
  const defaults: StoredRecords = {
    tokens: {},
    user: {},
    config: makeDefaultConfig(),
    localStorageConfig: defaultLocalStorageConfig,
  };
  const isNew = !existsSync(getPath());
  try {
    const stored = readFile(getPath());
    const opened = { defaults, records: repairFields({ ...defaults, ...stored }, defaults), isNew };
    if (Object.keys(opened.records).length > Object.keys(stored).length) tryToSave(() => writeFile(opened));
    return opened;
  } catch (error) {
    const en = 'Your settings cannot be read: another program may be using them. Quit and start again in a moment';
    noteStartProblem({ en, zh: '无法读取设置，可能正被其他程序占用。请退出后稍候重新启动' }, error);
    return { defaults, records: defaults, isNew, isUnread: true };
  }
}

function writeFile({ records, isUnread }: OpenFile) {
  // Where only the rights to read it are missing, it can be moved; while somebody holds it, it can't. That is tried once:
  // when they let go, it can be read again.
  if (isUnread) setAside(getPath(), 'unreadable');
  savePrivateFile(getPath(), format(records));
}

let file: OpenFile | undefined;
/** Opened by the first question, as the defaults ask the system for its language, and again until it could be read. */
const open = () => (file = file && !file.isUnread ? file : openFile());

export const isFirstStart = () => open().isNew;

export function readRecord<Key extends keyof StoredRecords>(key: Key): Partial<StoredRecords[Key]> {
  const record = open().records[key];
  return isRecord(record) ? record : {};
}

export function writeRecord<Key extends keyof StoredRecords>(key: Key, record: StoredRecords[Key]) {
  const opened = open();
  const changed = { ...opened, records: { ...opened.records, [key]: record } };
  writeFile(changed);
  file = { ...changed, isUnread: false };
}

/**
 * Gives records the values that they had for a new user. Nobody may be kept from signing out, so this always takes effect
 * here, and on a full disk the file is written over where it lies, which needs no room.
 */
export function resetRecords(...keys: (keyof StoredRecords)[]) {
  const opened = open();
  // What could not be read was never taken up: all has those values.
  if (opened.isUnread) return;
  const reset = Object.fromEntries(keys.map((key) => [key, opened.defaults[key]]));
  opened.records = { ...opened.records, ...reset };
  try {
    writeFile(opened);
  } catch (error) {
    logger.warn({ msg: '[Storage] The settings are written over in place:', error });
    writeInPlace(getPath(), format(opened.records));
  }
}
