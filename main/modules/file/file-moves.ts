import { join } from 'node:path';
import { lstat, mkdir, readdir, rename, rm } from '#main/utils/user-files.ts';

/** Moves of files that count together. */
export class FileMoves {
  readonly #store: string;
  readonly #done: { readonly from: string; readonly to: string }[] = [];

  constructor(store: string) {
    this.#store = store;
  }

  async #move(from: string, to: string) {
    await rename(from, to);
    this.#done.push({ from, to });
  }

  setAside(path: string) {
    return this.#move(path, join(this.#store, `old-${this.#done.length}`));
  }

  /** Puts a file or folder in its place. Folders are joined; a link there gives way and is never followed. */
  async put(from: string, to: string): Promise<void> {
    const existing = await lstat(to).catch(() => undefined);
    const isFolder = (await lstat(from)).isDirectory();
    if (existing?.isDirectory()) {
      if (!isFolder) throw new Error(`A folder is in the place of the file ${to}`);
      for (const name of await readdir(from)) await this.put(join(from, name), join(to, name));
      return;
    }
    if (existing) await this.setAside(to);
    await this.#move(from, to);
  }

  async undo() {
    for (const { from, to } of this.#done.splice(0).toReversed()) await rename(to, from);
  }
}

/**
 * Does work whose moves are taken back when any of it fails. `store` is a new folder for what arrives and what gives way.
 * Should taking back fail too, the store stays, because the user's files are in it.
 */
export async function moveTogether<Result>(
  store: string,
  work: (moves: FileMoves, store: string) => Promise<Result>,
): Promise<Result> {
  const moves = new FileMoves(store);
  const removeStore = () => rm(store, { recursive: true, force: true });
  const result = await mkdir(store, { recursive: true })
    .then(() => work(moves, store))
    .catch(async (error: unknown) => {
      await moves.undo();
      await removeStore();
      throw error;
    });
  // What cannot be removed now is hidden, and harms no one.
  await removeStore().catch((error: unknown) => console.warn(`[FileModule] ${store} stays behind:`, error));
  return result;
}
