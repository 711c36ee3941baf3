import { randomUUID } from 'node:crypto';
import type { Params, Session } from '../browser/devtools.ts';
import { createCodec } from '../pages/codec.ts';
import { PRELOAD_WORLD } from '../pages/document-scripts.ts';
import type { PageMessage, RuntimeMessage } from '../pages/preload-world.ts';
import { IpcMain, ipcMain } from './ipc-main.ts';
import type { PausedRequests } from './paused-requests.ts';
import type { WebFrameMain } from './web-frame-main.ts';

const { encode, decode } = createCodec();

/** Chromium closes the pipe at a message of 100 MB. */
const PIECE_LENGTH = 8 * 1024 * 1024;

type Owner = {
  readonly emit: (name: string, ...args: unknown[]) => boolean;
  /** The frame that has this address; `isCurrent` when the message is of the document that is shown. */
  readonly frameAt: (browserUrl: string, isCurrent: boolean) => WebFrameMain;
};

/** The messages between one page's preload script and the application. */
export class PageMessages {
  readonly ipc = new IpcMain();
  readonly syncPath = `/.sync-${randomUUID()}`;
  readonly #owner: Owner;
  #page: Session | undefined;
  #preloadWorld: number | undefined;

  constructor(owner: Owner, requests: PausedRequests) {
    this.#owner = owner;
    requests.set('sync', [{ urlPattern: `*${this.syncPath}` }], (request, page) => this.#answerSync(request, page));
  }

  follow(page: Session) {
    this.#page = page;
    page.on('Runtime.executionContextCreated', ({ context }) => {
      const isMain = context.auxData.frameId === page.targetId;
      if (isMain && context.name === PRELOAD_WORLD) this.#preloadWorld = context.id;
    });
    page.on('Runtime.executionContextDestroyed', ({ executionContextId }) => {
      if (this.#preloadWorld === executionContextId) this.#preloadWorld = undefined;
    });
    page.on('Runtime.executionContextsCleared', () => (this.#preloadWorld = undefined));
    // The call comes by this page's own session, so no page can speak for another
    page.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name === 'sendToMain') void this.#receive(payload, executionContextId);
    });
  }

  /** The world of the preload script, also where there is no such script. */
  get preloadWorld() {
    return this.#preloadWorld;
  }

  send(channel: string, args: unknown[]) {
    const text = encode({ channel, args }); // what can't be sent fails here, at the caller
    if (this.#preloadWorld !== undefined) this.#post(this.#preloadWorld, text);
  }

  #post(executionContextId: number, text: string) {
    const functionDeclaration = '(piece, isLast) => receiveFromMain(piece, isLast)';
    for (let start = 0, end; start < text.length; start = end) {
      end = Math.min(start + PIECE_LENGTH, text.length);
      if (/[\uD800-\uDBFF]/.test(text.charAt(end - 1))) end--; // half a character would arrive as another one
      const args = [{ value: text.slice(start, end) }, { value: end === text.length }];
      const call = { functionDeclaration, arguments: args, executionContextId };
      this.#page!.send('Runtime.callFunctionOn', call).catch(() => {}); // the page has gone
    }
  }

  async #receive(payload: string, executionContextId: number) {
    const { id, channel, args, url } = decode(payload) as PageMessage;
    const event = this.#event(url, executionContextId === this.#preloadWorld);
    if (id === undefined) {
      this.#owner.emit('ipc-message', event, channel, ...args);
      for (const ipc of [this.ipc, ipcMain]) ipc.emit(channel, event, ...args);
      return;
    }
    let answer: string;
    try {
      const handler = this.ipc.findHandler(channel) ?? ipcMain.findHandler(channel);
      if (!handler) throw new Error(`No handler registered for '${channel}'`);
      const value = await handler(event as unknown as Electron.IpcMainInvokeEvent, ...args);
      answer = encode({ id, value } satisfies RuntimeMessage);
    } catch (error) {
      console.error(`Error occurred in handler for '${channel}':`, error);
      answer = encode({
        id,
        error: `Error invoking remote method '${channel}': ${String(error)}`,
      } satisfies RuntimeMessage);
    }
    this.#post(executionContextId, answer);
  }

  /** The page waits in a request that reaches no server. */
  async #answerSync({ requestId, request }: Params, page: Session) {
    if (!request.url.endsWith(this.syncPath)) return false;
    const { channel, args, url } = decode(request.postData) as PageMessage;
    const value = await new Promise((resolve) => {
      const event = Object.defineProperty(this.#event(url, true), 'returnValue', { set: resolve });
      const isHeard = [this.ipc, ipcMain].map((ipc) => ipc.emit(channel, event, ...args)).includes(true);
      if (!isHeard) resolve(null);
    });
    const body = Buffer.from(encode(value)).toString('base64');
    await page.send('Fetch.fulfillRequest', { requestId, responseCode: 200, body });
    return true;
  }

  #event(browserUrl: string, isCurrent: boolean) {
    const senderFrame = this.#owner.frameAt(browserUrl, isCurrent);
    const reply = (channel: string, ...args: unknown[]) => this.send(channel, args);
    const ids = { type: 'frame', frameId: 1, processId: 1, ports: [] };
    return { ...ids, sender: this.#owner, senderFrame, reply, preventDefault: () => {}, defaultPrevented: false };
  }
}
