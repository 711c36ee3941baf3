import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';

// oxlint-disable-next-line typescript/no-explicit-any -- the protocol has hundreds of shapes; each caller knows its own
export type Params = Record<string, any>;
type Message = { id?: number; method: string; params: Params; sessionId?: string };
export type Reply = { id?: number; result?: Params; error?: { message: string } };

/** Only a busy machine comes near it. */
const TIME_LIMIT = 300_000;

/** Client for the DevTools protocol over the pipe that Chromium opens with --remote-debugging-pipe. */
export class DevTools extends EventEmitter {
  readonly #toBrowser: Writable;
  readonly #waiting = new Map<number, { sessionId: string | undefined; onReply: (reply: Reply) => void }>();
  readonly #sessions = new Map<string, Session>();
  #lastId = 0;
  isClosed = false;

  constructor(toBrowser: Writable, fromBrowser: Readable) {
    super();
    this.setMaxListeners(0);
    this.#toBrowser = toBrowser;
    toBrowser.on('error', () => {}); // the browser has gone: 'close' tells everyone who waits
    fromBrowser.on('error', () => {});
    let unfinished: Buffer[] = [];
    fromBrowser.on('data', (chunk: Buffer) => {
      let start = 0;
      for (let end = chunk.indexOf(0); end >= 0; end = chunk.indexOf(0, start)) {
        this.#receive(JSON.parse(Buffer.concat([...unfinished, chunk.subarray(start, end)]).toString()));
        unfinished = [];
        start = end + 1;
      }
      unfinished.push(chunk.subarray(start));
    });
    fromBrowser.on('close', () => {
      this.isClosed = true;
      this.#giveUp('the browser has ended');
      this.emit('close');
    });
  }

  /** `onReply` runs in the order of arrival, before any later event. A promise would let that event overtake. */
  post(method: string, params: Params, sessionId: string | undefined, onReply: (reply: Reply) => void) {
    if (this.isClosed) return onReply({ error: { message: 'the browser has ended' } });
    const id = ++this.#lastId;
    this.#waiting.set(id, { sessionId, onReply });
    this.#toBrowser.write(JSON.stringify({ id, method, params, sessionId }) + '\0');
  }

  /** Some commands are never answered, so every one has a time limit. */
  send(method: string, params: Params = {}, sessionId?: string, timeLimit = TIME_LIMIT): Promise<Params> {
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error(`${method}: no answer in ${timeLimit} ms`)), timeLimit);
      this.post(method, params, sessionId, ({ error, result }) => {
        clearTimeout(timer);
        if (error) reject(new Error(`${method}: ${error.message}`));
        else resolve(result ?? {});
      });
    });
  }

  async attach(targetId: string) {
    const { sessionId } = await this.send('Target.attachToTarget', { targetId, flatten: true });
    return this.adopt(targetId, sessionId);
  }

  /** Takes over a session that the browser has opened by itself. */
  adopt(targetId: string, sessionId: string) {
    const session = new Session(this, targetId, sessionId);
    this.#sessions.set(sessionId, session);
    return session;
  }

  #receive(message: Message) {
    if (message.id) {
      this.#waiting.get(message.id)?.onReply(message as Reply);
      this.#waiting.delete(message.id);
      return;
    }
    this.emit('event', message);
    const { method, params, sessionId } = message;
    if (sessionId) this.#sessions.get(sessionId)?.emit(method, params);
    else this.emit(method, params);
    if (method !== 'Target.detachedFromTarget') return;
    this.#sessions.get(params['sessionId'])?.emit('closed');
    this.#sessions.delete(params['sessionId']);
    this.#giveUp('the page has gone', params['sessionId']);
  }

  /** Chromium never answers what a page was still doing when it went. */
  #giveUp(message: string, sessionId?: string) {
    for (const [id, one] of this.#waiting) {
      if (sessionId !== undefined && one.sessionId !== sessionId) continue;
      this.#waiting.delete(id);
      one.onReply({ error: { message } });
    }
  }
}

/** One page on the shared pipe. It emits the protocol's events, 'dialog' when it waits for the user, and 'closed'. */
export class Session extends EventEmitter {
  readonly #devtools: DevTools;
  readonly targetId: string;
  readonly id: string;
  /** It shows a dialog, or hangs: nobody waits for its answers. */
  isSilent = false;

  constructor(devtools: DevTools, targetId: string, id: string) {
    super();
    this.on('Page.javascriptDialogOpening', ({ type }) => {
      if (type === 'beforeunload') return;
      this.isSilent = true;
      this.emit('dialog');
    });
    this.on('Page.javascriptDialogClosed', () => (this.isSilent = false));
    this.#devtools = devtools;
    this.targetId = targetId;
    this.id = id;
  }

  send(method: string, params?: Params, timeLimit?: number) {
    return this.#devtools.send(method, params, this.id, timeLimit);
  }

  /** Runs a function in the page. It travels as text, so it can use nothing but its arguments. */
  evaluate<Args extends unknown[], Result>(pageFunction: (...args: Args) => Result, ...args: Args) {
    return this.run(`(${String(pageFunction)})(...${JSON.stringify(args)})`) as Promise<Awaited<Result>>;
  }

  async run(expression: string, options: Params = {}): Promise<unknown> {
    const reply = await this.send('Runtime.evaluate', {
      expression,
      awaitPromise: true,
      returnByValue: true,
      ...options,
    });
    const failure = reply['exceptionDetails'];
    if (failure) throw new Error(failure.exception?.description ?? failure.exception?.value ?? failure.text);
    return reply['result'].value;
  }
}
