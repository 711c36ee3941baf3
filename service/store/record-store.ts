import type { DatabaseSync, SQLOutputValue } from 'node:sqlite';

type Saved<Fields> = Fields & { readonly id: number };

/** Small JSON records of one kind: sub-agents, experts, the user's settings. */
export class RecordStore<Fields extends object> {
  readonly #database: DatabaseSync;
  readonly #kind: string;

  constructor(database: DatabaseSync, kind: string) {
    this.#database = database;
    this.#kind = kind;
  }

  all(): Saved<Fields>[] {
    return this.#database
      .prepare('SELECT * FROM records WHERE kind = ? ORDER BY id DESC')
      .all(this.#kind)
      .map((row) => this.#read(row));
  }

  find(id: number): Saved<Fields> | undefined {
    const row = this.#database.prepare('SELECT * FROM records WHERE kind = ? AND id = ?').get(this.#kind, id);
    return row && this.#read(row);
  }

  add(fields: Fields): Saved<Fields> {
    const { lastInsertRowid } = this.#database
      .prepare('INSERT INTO records (kind, record) VALUES (?, ?)')
      .run(this.#kind, JSON.stringify(fields));
    return { ...fields, id: Number(lastInsertRowid) };
  }

  save(id: number, fields: Fields): void {
    this.#database
      .prepare('UPDATE records SET record = ? WHERE kind = ? AND id = ?')
      .run(JSON.stringify(fields), this.#kind, id);
  }

  /** For kinds of which there is one record. */
  replace(fields: Fields): void {
    const [stored] = this.all();
    if (stored) this.save(stored.id, fields);
    else this.add(fields);
  }

  remove(id: number): void {
    this.#database.prepare('DELETE FROM records WHERE kind = ? AND id = ?').run(this.#kind, id);
  }

  #read(row: Record<string, SQLOutputValue>): Saved<Fields> {
    return { ...(JSON.parse(String(row.record)) as Fields), id: Number(row.id) };
  }
}
