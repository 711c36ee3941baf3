import type { DatabaseSync, SQLOutputValue } from 'node:sqlite';
import { type FamilySession, type ServiceChat, type WorkspaceStorageMode, ChatStatus } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import type { Schedule, ScheduledChat } from '../schedules/schedules.ts';

type Row = Record<string, SQLOutputValue>;

/** What the service keeps of a chat beyond what it tells. */
export interface StoredChat extends ServiceChat {
  chat_status: ChatStatus;
  parent_chat_id: number;
  create_timestamp: number;
  /** As the client last saved them: which tabs it shows. */
  shown?: boolean;
  selected?: boolean;
  unread?: boolean;
  /** False for chats in which an expert is built or tried. */
  isListed?: boolean;
  /** Of a task that another client began: this one's list leaves it out. */
  workspace_storage_mode?: WorkspaceStorageMode;
  /** The personal one when absent. */
  workspaceId?: number;
  /** Of the first chat of a scheduled task. */
  schedule?: Schedule;
}

interface ListedPart {
  readonly workspaceId: number;
  /** Only tasks that work in folders, or only those that don't. */
  readonly mode?: WorkspaceStorageMode | undefined;
  readonly after?: number | undefined;
  readonly size?: number;
}

export type NewMessage = Omit<ChatMessage, 'msg_id' | 'timestamp' | 'chat_id'>;

const readChat = (row: Row): StoredChat => ({
  ...(JSON.parse(String(row.record)) as StoredChat),
  chat_id: Number(row.chat_id),
  parent_chat_id: Number(row.parent_chat_id),
});
const readMessage = (row: Row): ChatMessage => ({
  ...(JSON.parse(String(row.record)) as ChatMessage),
  msg_id: Number(row.msg_id),
  chat_id: Number(row.chat_id),
  timestamp: Number(row.timestamp),
});

export class ChatStore {
  readonly #database: DatabaseSync;
  /** Messages that are still being written, newer than their rows. */
  readonly #drafts = new Map<number, ChatMessage>();
  #lastTime = 0;

  constructor(database: DatabaseSync) {
    this.#database = database;
  }

  /** A new chat; without a parent it is the first of its own family. */
  create(fields: Partial<StoredChat>): StoredChat {
    const { parent_chat_id: parent, chat_id: _none, ...given } = fields;
    const record = {
      chat_status: ChatStatus.Finished,
      create_timestamp: this.now(),
      shown: true,
      selected: true,
      ...given,
    };
    const { lastInsertRowid } = this.#database
      .prepare('INSERT INTO chats (parent_chat_id, record) VALUES (?, ?)')
      .run(parent ?? null, JSON.stringify(record));
    const chatId = Number(lastInsertRowid);
    if (!parent) this.#database.prepare('UPDATE chats SET parent_chat_id = chat_id WHERE chat_id = ?').run(chatId);
    return { ...record, chat_id: chatId, parent_chat_id: parent ?? chatId };
  }

  find(chatId: number): StoredChat | undefined {
    const row = this.#database.prepare('SELECT * FROM chats WHERE chat_id = ?').get(chatId);
    return row && readChat(row);
  }

  update(chatId: number, fields: Partial<StoredChat>): void {
    const chat = this.find(chatId);
    if (!chat) return;
    const { chat_id: _id, parent_chat_id: _parent, ...record } = { ...chat, ...fields };
    this.#database.prepare('UPDATE chats SET record = ? WHERE chat_id = ?').run(JSON.stringify(record), chatId);
  }

  /** First chats of their families, newest first, after the one named. */
  list({ workspaceId, mode, after = Number.MAX_SAFE_INTEGER, size = -1 }: ListedPart): StoredChat[] {
    const listed = "parent_chat_id = chat_id AND json_extract(record, '$.isListed') IS NOT 0";
    const inWorkspace = "coalesce(json_extract(record, '$.workspaceId'), 0) = ?";
    const ofMode = "coalesce(json_extract(record, '$.workspace_storage_mode'), 1) = coalesce(?, 1)";
    const wanted = `${listed} AND ${inWorkspace} AND (? IS NULL OR ${ofMode}) AND chat_id < ?`;
    return this.#database
      .prepare(`SELECT * FROM chats WHERE ${wanted} ORDER BY chat_id DESC LIMIT ?`)
      .all(workspaceId, mode ?? null, mode ?? null, after, size)
      .map(readChat);
  }

  family(parentId: number): StoredChat[] {
    return this.#database
      .prepare('SELECT * FROM chats WHERE parent_chat_id = ? ORDER BY chat_id')
      .all(parentId)
      .map(readChat);
  }

  /** Removes a chat with all that belongs to it; the first of a family takes the others along. */
  remove(chatId: number): void {
    const gone = this.family(chatId).map((chat) => chat.chat_id);
    for (const id of new Set([chatId, ...gone])) {
      for (const table of ['messages', 'chats']) {
        this.#database.prepare(`DELETE FROM ${table} WHERE chat_id = ?`).run(id);
      }
    }
  }

  /** Chats that do something by themselves, newest first. */
  scheduled(): ScheduledChat[] {
    const wanted = "json_extract(record, '$.schedule') IS NOT NULL";
    const rows = this.#database.prepare(`SELECT * FROM chats WHERE ${wanted} ORDER BY chat_id DESC`).all();
    return rows.map((row) => readChat(row) as ScheduledChat);
  }

  withWebsites(): StoredChat[] {
    const wanted = "json_extract(record, '$.chat_websites') IS NOT NULL";
    return this.#database.prepare(`SELECT * FROM chats WHERE ${wanted}`).all().map(readChat);
  }

  withStatus(status: ChatStatus): StoredChat[] {
    const wanted = `json_extract(record, '$.chat_status') = ?`;
    return this.#database.prepare(`SELECT * FROM chats WHERE ${wanted}`).all(status).map(readChat);
  }

  /** The time in milliseconds, never twice the same: messages are ordered by it. */
  now(): number {
    this.#lastTime = Math.max(Date.now(), this.#lastTime + 1);
    return this.#lastTime;
  }

  addMessage(chatId: number, message: NewMessage, timestamp = this.now()): ChatMessage {
    const { lastInsertRowid } = this.#database
      .prepare('INSERT INTO messages (chat_id, timestamp, record) VALUES (?, ?, ?)')
      .run(chatId, timestamp, JSON.stringify(message));
    return { ...message, msg_id: Number(lastInsertRowid), chat_id: chatId, timestamp };
  }

  keepDraft(message: ChatMessage): void {
    this.#drafts.set(message.msg_id, message);
  }

  saveMessage(message: ChatMessage): void {
    const { msg_id: id, chat_id: _chat, timestamp, ...record } = message;
    this.#drafts.delete(id);
    this.#database
      .prepare('UPDATE messages SET timestamp = ?, record = ? WHERE msg_id = ?')
      .run(timestamp, JSON.stringify(record), id);
  }

  removeMessages(ids: readonly number[]): void {
    const remove = this.#database.prepare('DELETE FROM messages WHERE msg_id = ?');
    for (const id of ids) remove.run(id);
  }

  /** The newest messages before a time, oldest first. */
  messages(chatId: number, size = Number.MAX_SAFE_INTEGER, before = Number.MAX_SAFE_INTEGER): ChatMessage[] {
    return this.#database
      .prepare('SELECT * FROM messages WHERE chat_id = ? AND timestamp < ? ORDER BY timestamp DESC LIMIT ?')
      .all(chatId, before, size)
      .map((row) => this.#drafts.get(Number(row.msg_id)) ?? readMessage(row))
      .toReversed();
  }
}

export const toFamilySession = (chat: StoredChat): FamilySession => ({
  chat_id: chat.chat_id,
  chat_status: chat.chat_status,
  chat_title: chat.chat_title ?? '',
  create_timestamp: chat.create_timestamp,
  parent_chat_id: chat.parent_chat_id,
  shown: chat.shown ?? false,
  selected: chat.selected ?? false,
});
