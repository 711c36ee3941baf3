import { randomUUID } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, watch, writeFileSync } from 'node:fs';
import type net from 'node:net';
import path from 'node:path';
import { holdName } from '../name-lock.ts';

export type Start = { readonly argv: string[]; readonly workingDirectory: string; readonly additionalData: unknown };

/** One running instance per data folder. A later start leaves its command line there, which it can do before it ends. */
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
    this.#socket = holdName(this.#folder);
    if (!this.#socket) return false;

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
