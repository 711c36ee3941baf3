import { randomUUID } from 'node:crypto';

interface PageRequest {
  readonly method?: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: URLSearchParams | Uint8Array<ArrayBuffer>;
}

/**
 * The browser on an agent's machine in the cloud, for the pages of the service's own site. It keeps their cookies, so
 * that the agent and a user who takes it over are the same visitor.
 */
export class CloudBrowser {
  /** After being let in once a client finds its pages under this name. */
  readonly key = randomUUID();
  readonly #origin: () => string;
  readonly #cookies = new Map<string, string>();
  readonly #watchers = new Set<(path: string) => void>();
  #path = '/sites/harbour-town';
  #title = '';

  constructor(origin: () => string) {
    this.#origin = origin;
  }

  get path(): string {
    return this.#path;
  }

  get title(): string {
    return this.#title;
  }

  /** Loads a page. Where it leads on is left to whoever asks. */
  async load(path: string, { headers, ...request }: PageRequest = {}): Promise<Response> {
    const cookie = [...this.#cookies].map((pair) => pair.join('=')).join('; ');
    const options = { ...request, headers: { ...headers, cookie }, redirect: 'manual' } as const;
    const answer = await fetch(this.#origin() + path, options);
    for (const line of answer.headers.getSetCookie()) {
      const [, name, value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? [];
      if (name) this.#cookies.set(name, value);
    }
    if (!answer.headers.get('content-type')?.startsWith('text/html')) return answer;
    const text = await answer.text();
    this.#path = path;
    this.#title = /<title>(.*?)<\/title>/.exec(text)?.[1] ?? '';
    return new Response(text, answer);
  }

  /** What the agent does: it opens a page or sends a form, and everybody who watches comes along. */
  async open(path: string, form?: Readonly<Record<string, string>>): Promise<void> {
    const sent = form && { method: 'POST', body: new URLSearchParams(form) };
    let answer = await this.load(path, sent);
    for (let next = answer.headers.get('location'); next; next = answer.headers.get('location')) {
      answer = await this.load(next);
    }
    for (const tell of this.#watchers) tell(this.#path);
  }

  /** The paths that the agent comes to, beginning with the present one. */
  watch(): ReadableStream<string> {
    let tell = (_path: string) => {};
    return new ReadableStream({
      start: (stream) => {
        tell = (path) => stream.enqueue(path);
        tell(this.#path);
        this.#watchers.add(tell);
      },
      cancel: () => void this.#watchers.delete(tell),
    });
  }
}

/** One for each chat whose agent has a machine in the cloud. */
export class CloudBrowsers {
  readonly #origin: () => string;
  readonly #browsers = new Map<number, CloudBrowser>();

  constructor(origin: () => string) {
    this.#origin = origin;
  }

  /** For the agent: the browser that it had before, or a new one. */
  open(chatId: number): CloudBrowser {
    const browser = this.find(chatId) ?? new CloudBrowser(this.#origin);
    this.#browsers.set(chatId, browser);
    return browser;
  }

  find(chatId: number): CloudBrowser | undefined {
    return this.#browsers.get(chatId);
  }

  withKey(key: string): CloudBrowser | undefined {
    return [...this.#browsers.values()].find((browser) => browser.key === key);
  }
}
