import type { DatabaseSync } from 'node:sqlite';

export interface StoredObject {
  readonly content: Uint8Array<ArrayBuffer>;
  readonly type: string;
}

/** Everything stored under a name: uploads, deliverables, and the files of each chat under "chat/ID/". */
export class ObjectStore {
  readonly #database: DatabaseSync;

  constructor(database: DatabaseSync) {
    this.#database = database;
  }

  put(name: string, content: Uint8Array, type: string): void {
    this.#database.prepare('REPLACE INTO objects (name, type, content) VALUES (?, ?, ?)').run(name, type, content);
  }

  get(name: string): StoredObject | undefined {
    const row = this.#database.prepare('SELECT type, content FROM objects WHERE name = ?').get(name);
    return row && { type: String(row.type), content: row.content as Uint8Array<ArrayBuffer> };
  }

  /** Names that begin like this, with their sizes, in order. */
  list(start: string): { name: string; size: number }[] {
    return this.#database
      .prepare('SELECT name, length(content) AS size FROM objects WHERE substr(name, 1, length(?1)) = ?1 ORDER BY name')
      .all(start)
      .map((row) => ({ name: String(row.name), size: Number(row.size) }));
  }

  remove(name: string): void {
    this.#database.prepare('DELETE FROM objects WHERE name = ?').run(name);
  }

  removeAll(start: string): void {
    this.#database.prepare('DELETE FROM objects WHERE substr(name, 1, length(?1)) = ?1').run(start);
  }
}

/** Where a file of a chat's workspace is stored. */
export const chatObject = (chatId: number, path: string): string =>
  `chat/${chatId}/${path.replace(/^\/(workspace\/)?/, '')}`;
