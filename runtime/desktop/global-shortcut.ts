import { engine } from '../browser/engine.ts';
import type { Part } from '../part.ts';
import { parseAccelerator, type Accelerator } from './accelerator.ts';
import { grabKey } from './grab-key.ts';
import { record } from './record.ts';

type Registration = { readonly callback: () => void; readonly release: Promise<() => void> };

/** Real under X11; without a display only a test can press the keys. */
export class GlobalShortcut implements Part<Electron.GlobalShortcut> {
  readonly #registered = new Map<string, Registration>();
  readonly #taken = new Set<string>();

  register(text: string, callback: () => void) {
    const accelerator = parseAccelerator(text);
    record('globalShortcut.register', text);
    if (this.#registered.has(accelerator.name) || this.#taken.has(accelerator.name)) return false;
    this.#registered.set(accelerator.name, { callback, release: grab(accelerator, callback) });
    return true;
  }
  registerAll(accelerators: string[], callback: () => void) {
    for (const accelerator of accelerators) this.register(accelerator, callback);
  }
  isRegistered(text: string) {
    return this.#registered.has(parseAccelerator(text).name);
  }
  unregister(text: string) {
    record('globalShortcut.unregister', text);
    this.#remove(parseAccelerator(text).name);
  }
  unregisterAll() {
    for (const name of this.#registered.keys()) this.#remove(name);
  }
  #remove(name: string) {
    void this.#registered.get(name)?.release.then((release) => release());
    this.#registered.delete(name);
  }

  /** As if another program had it; for tests. */
  take(text: string) {
    this.#taken.add(parseAccelerator(text).name);
  }
  /** As if the user had pressed it; for tests. */
  press(text: string) {
    this.#registered.get(parseAccelerator(text).name)?.callback();
  }
}
export const globalShortcut = new GlobalShortcut();

async function grab(accelerator: Accelerator, callback: () => void) {
  if (engine.isHeadless) return () => {};
  return grabKey(accelerator, callback).catch((error: unknown) => {
    console.error('[shortcut]', error);
    return () => {};
  });
}
