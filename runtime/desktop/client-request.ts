import { EventEmitter } from 'node:events';
import { Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';
import { sessions } from '../contents/web-session.ts';
import type { Part } from '../part.ts';

/** Bodies that a redirected request takes along. */
const KEEPS_METHOD = [307, 308];
const MAX_REDIRECTS = 20;

/** The older, event-driven form of `net.fetch`. It can hold back at a redirect. */
export class ClientRequest extends EventEmitter implements Part<Electron.ClientRequest> {
  readonly #options: Electron.ClientRequestConstructorOptions;
  readonly #headers = new Headers();
  readonly #body: Buffer[] = [];
  readonly #abort = new AbortController();
  #mayFollow = false;
  chunkedEncoding = false;

  constructor(options: Electron.ClientRequestConstructorOptions | string) {
    super();
    this.#options = typeof options === 'string' ? { url: options } : options;
    this.setHeader('user-agent', sessions.defaultSession.getUserAgent());
    for (const [name, value] of Object.entries(this.#options.headers ?? {})) this.setHeader(name, String(value));
  }

  setHeader(name: string, value: string) {
    this.#headers.set(name, value);
  }
  getHeader(name: string) {
    return this.#headers.get(name) ?? '';
  }
  removeHeader(name: string) {
    this.#headers.delete(name);
  }
  write(chunk: string | Buffer) {
    this.#body.push(Buffer.from(chunk as string));
  }
  end(chunk?: string | Buffer): Electron.ClientRequest {
    if (chunk) this.write(chunk);
    this.#send()
      .catch((error: Error) => {
        if (!this.#abort.signal.aborted) this.emit('error', error.cause ?? error);
      })
      .finally(() => this.emit('close'));
    return this as unknown as Electron.ClientRequest;
  }
  abort() {
    this.#abort.abort();
    this.emit('abort');
  }
  /** Counts only within the event 'redirect'. */
  followRedirect() {
    this.#mayFollow = true;
  }

  async #send() {
    const { url, protocol: scheme = 'http:', hostname, port, path = '/', redirect = 'follow' } = this.#options;
    let address = url ?? `${scheme}//${hostname}${port ? `:${port}` : ''}${path}`;
    let method = this.#options.method ?? 'GET';
    let body = this.#body.length ? Buffer.concat(this.#body) : null;
    for (let count = 0; count <= MAX_REDIRECTS; count++) {
      const init = { method, headers: this.#headers, body, signal: this.#abort.signal, redirect: 'manual' } as const;
      const answer = await fetch(address, init);
      const location = answer.headers.get('location');
      if (answer.status < 300 || answer.status > 399 || !location) return this.#respond(answer);

      await answer.body?.cancel();
      address = new URL(location, address).href;
      if (!KEEPS_METHOD.includes(answer.status) && method !== 'HEAD') [method, body] = ['GET', null];
      this.#mayFollow = redirect === 'follow';
      this.emit('redirect', answer.status, method, address, headersOf(answer));
      if (redirect === 'error') throw new Error('Attempted to redirect, but redirect policy was "error"');
      if (!this.#mayFollow) throw new Error('Redirect was cancelled');
    }
    throw new Error('net::ERR_TOO_MANY_REDIRECTS');
  }

  #respond(answer: Response) {
    const message = answer.body ? Readable.fromWeb(answer.body as ReadableStream) : Readable.from([]);
    const { status: statusCode, statusText: statusMessage } = answer;
    const facts = { statusCode, statusMessage, headers: headersOf(answer), httpVersion: '1.1' };
    this.#abort.signal.addEventListener('abort', () => message.emit('aborted'));
    this.emit('response', Object.assign(message, facts));
  }
}

/** Only cookies may come more than once; Electron gives them as a list. */
function headersOf({ headers }: Response): Record<string, string | string[]> {
  const cookies = headers.getSetCookie();
  return { ...Object.fromEntries(headers), ...(cookies.length ? { 'set-cookie': cookies } : {}) };
}
