import type { CallPage } from './connect-worlds.ts';
import type { Codec } from './codec.ts';

/** From a page to the runtime. With `id` it is an invoke that waits for an answer. */
export type PageMessage = { id?: number; channel: string; args: unknown[]; url: string };
/** From the runtime to a page: an event, or the answer of an invoke. */
export type RuntimeMessage =
  | { channel: string; args: unknown[] }
  | { id: number; value?: unknown; error?: string | undefined };

declare global {
  var sendToMain: (text: string) => void;
  var receiveFromMain: (piece: string, isLast: boolean) => void;
}

export type PreloadSettings = {
  /** An address that only this script knows. A request to it is answered by the runtime and reaches no server. */
  readonly syncPath: string;
  readonly process: Record<string, unknown>;
};
type PreloadScript = (require: (name: string) => unknown, process: unknown, buffer: unknown, global: unknown) => void;

/**
 * Electron's side of a preload script, in a world of its own beside the page's.
 * The function travels to the pages as text, so it stands alone.
 */
export function runPreload(
  { encode, decode }: Codec,
  callPage: CallPage,
  getPathForFile: (file: File) => string,
  { syncPath, process }: PreloadSettings,
  preload: PreloadScript,
) {
  type Listener = (event: unknown, ...args: unknown[]) => void;
  const waiting = new Map<number, { resolve: (value: unknown) => void; reject: (error: Error) => void }>();
  let listeners: { channel: string; call: Listener; original: Listener }[] = [];
  let lastId = 0;
  const post = (message: Omit<PageMessage, 'url'>) => window.sendToMain(encode({ ...message, url: location.href }));

  const add = (channel: string, call: Listener, original = call) => {
    listeners = [...listeners, { channel, call, original }];
    return ipcRenderer;
  };
  const remove = (channel: string, call: Listener) => {
    const index = listeners.findLastIndex((one) => one.channel === channel && one.original === call);
    listeners = listeners.filter((_, at) => at !== index);
    return ipcRenderer;
  };
  const ipcRenderer = {
    send: (channel: string, ...args: unknown[]) => post({ channel, args }),
    invoke(channel: string, ...args: unknown[]) {
      return new Promise((resolve, reject) => {
        const id = ++lastId;
        post({ id, channel, args });
        waiting.set(id, { resolve, reject });
      });
    },
    sendSync(channel: string, ...args: unknown[]) {
      const request = new XMLHttpRequest();
      request.open('POST', syncPath, false);
      request.send(encode({ channel, args, url: location.href }));
      if (request.status !== 200) throw new Error(`No answer to '${channel}'`);
      return decode(request.responseText);
    },
    on: (channel: string, call: Listener) => add(channel, call),
    addListener: (channel: string, call: Listener) => add(channel, call),
    once(channel: string, call: Listener) {
      const callOnce: Listener = (...args) => {
        remove(channel, call);
        call(...args);
      };
      return add(channel, callOnce, call);
    },
    off: remove,
    removeListener: remove,
    removeAllListeners(channel?: string) {
      listeners = listeners.filter((one) => channel !== undefined && one.channel !== channel);
      return ipcRenderer;
    },
    listenerCount: (channel: string) => listeners.filter((one) => one.channel === channel).length,
  };

  let pieces: string[] = [];
  window.receiveFromMain = (piece, isLast) => {
    pieces.push(piece);
    if (!isLast) return;
    const message = decode(pieces.join('')) as RuntimeMessage;
    pieces = [];
    if ('channel' in message) {
      const { channel, args } = message;
      for (const one of listeners) if (one.channel === channel) one.call({ sender: ipcRenderer, ports: [] }, ...args);
      return;
    }
    const { resolve, reject } = waiting.get(message.id)!;
    waiting.delete(message.id);
    if (message.error === undefined) resolve(message.value);
    else reject(new Error(message.error));
  };

  const electron = {
    contextBridge: { exposeInMainWorld: (name: string, api: unknown) => callPage('expose', name, api) },
    ipcRenderer,
    webUtils: { getPathForFile },
  };
  const buffer = { from: (data: ArrayBufferLike | ArrayLike<number>) => new Uint8Array(data as ArrayBuffer) };
  const require = (name: string) => {
    if (name === 'electron' || name === 'electron/renderer') return electron;
    throw new Error(`module not found: ${name}`); // as in a sandboxed preload script
  };
  preload(require, process, buffer, window);
}
