import { existsSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';

/** Ids as large as the real service's: past 32 bits, and below the milliseconds that a page uses provisionally. */
const FIRST_ID = 310_000_000_000;

const SCHEMA = `
  CREATE TABLE IF NOT EXISTS chats (chat_id INTEGER PRIMARY KEY AUTOINCREMENT, parent_chat_id INTEGER, record TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS messages (
    msg_id INTEGER PRIMARY KEY AUTOINCREMENT, chat_id INTEGER NOT NULL, timestamp INTEGER NOT NULL, record TEXT NOT NULL);
  CREATE INDEX IF NOT EXISTS messages_of_chat ON messages (chat_id, timestamp);
  CREATE TABLE IF NOT EXISTS objects (name TEXT PRIMARY KEY, type TEXT NOT NULL, content BLOB NOT NULL);
  CREATE TABLE IF NOT EXISTS tokens (token TEXT PRIMARY KEY, session TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS records (
    id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, record TEXT NOT NULL);
`;

const FILE = 'service.sqlite';

/** Whether a service that runs now keeps its chats in this folder. */
export function isDataFolderInUse(dataDir: string): boolean {
  if (!existsSync(join(dataDir, FILE))) return false;
  const database = new DatabaseSync(join(dataDir, FILE));
  try {
    database.exec('BEGIN IMMEDIATE; ROLLBACK;');
    return false;
  } catch {
    return true;
  } finally {
    database.close();
  }
}

/** Opens the service's database in a folder, or in memory without one. */
export function openDatabase(dataDir: string | undefined): DatabaseSync {
  if (dataDir) mkdirSync(dataDir, { recursive: true });
  const database = new DatabaseSync(dataDir ? join(dataDir, FILE) : ':memory:', { timeout: 2000 });
  // Exclusive: a second service would end the running tasks of the first, because it takes them for lost.
  database.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;');
  database.exec(SCHEMA);
  const started = database.prepare('SELECT count(*) AS count FROM sqlite_sequence').get();
  if (!started?.count) {
    const remember = database.prepare('INSERT INTO sqlite_sequence (name, seq) VALUES (?, ?)');
    for (const table of ['chats', 'messages', 'records']) remember.run(table, FIRST_ID);
  }
  return database;
}
