import { createHash, randomUUID } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, watch, writeFileSync } from 'node:fs';
import net from 'node:net';
import path from 'node:path';

export type Start = { readonly argv: string[]; readonly workingDirectory: string; readonly additionalData: unknown };

/**
 * One running instance per data folder. The lock is a socket name without a file, so it is gone the moment its process
 * is. A later start leaves its command line in the data folder, which it can do before it ends.
 */
export class InstanceLock {
  #socket: net.Server | undefined;
  readonly #folder: string;

  constructor(userData: string) {
    this.#folder = path.join(userData, 'later-starts');
  }

  get isHeld() {
    return this.#socket !== undefined;
  }

  take(onLaterStart: (start: Start) => void) {
    if (this.#socket) return true;
    const name = createHash('sha256').update(`${process.getuid?.()} ${this.#folder}`).digest('hex').slice(0, 32);
    const socket = net.createServer((client) => client.destroy()).on('error', () => {});
    socket.listen({ path: `\0electron-${name}` });
    if (!socket.listening) return false;
    this.#socket = socket.unref();

    rmSync(this.#folder, { recursive: true, force: true });
    mkdirSync(this.#folder, { recursive: true });
    const receive = () => {
      for (const name of readdirSync(this.#folder).filter((one) => one.endsWith('.json'))) {
        const file = path.join(this.#folder, name);
        const start = JSON.parse(readFileSync(file, 'utf8'));
        rmSync(file);
        onLaterStart(start);
      }
    };
    watch(this.#folder, receive).unref();
    return true;
  }

  tellHolder(start: Start) {
    const file = path.join(this.#folder, randomUUID());
    writeFileSync(file, JSON.stringify(start));
    renameSync(file, `${file}.json`); // so the holder never reads half of it
  }

  release() {
    this.#socket?.close();
    this.#socket = undefined;
  }
}
