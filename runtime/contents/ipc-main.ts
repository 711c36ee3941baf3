import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';

export type InvokeHandler = (event: Electron.IpcMainInvokeEvent, ...args: unknown[]) => unknown;

/** Takes the messages of all pages, or of one (`webContents.ipc`). */
export class IpcMain extends EventEmitter implements Part<Electron.IpcMain> {
  readonly #handlers = new Map<string, InvokeHandler>();

  constructor() {
    super();
    this.on('error', () => {}); // a page may name a channel so, and an unheard 'error' would end the process
  }

  handle(channel: string, handler: InvokeHandler) {
    if (this.#handlers.has(channel)) throw new Error(`Attempted to register a second handler for '${channel}'`);
    this.#handlers.set(channel, handler);
  }

  handleOnce(channel: string, handler: InvokeHandler) {
    this.handle(channel, (...args) => {
      this.removeHandler(channel);
      return handler(...args);
    });
  }

  removeHandler(channel: string) {
    this.#handlers.delete(channel);
  }

  findHandler(channel: string) {
    return this.#handlers.get(channel);
  }
}
export const ipcMain = new IpcMain();
