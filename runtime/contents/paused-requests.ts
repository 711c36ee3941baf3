import type { Params, Session } from '../browser/devtools.ts';

/** Takes a paused request and says whether it has answered it. */
type Handler = (request: Params, page: Session) => boolean | Promise<boolean>;
type Rule = { readonly patterns: readonly Params[]; readonly handle: Handler };

/** Requests of one page that wait for our word. Several parties ask for some; the protocol knows only one list. */
export class PausedRequests {
  readonly #rules = new Map<string, Rule>();
  #page: Session | undefined;

  /** A rule that comes while the page is open counts from now on. */
  set(name: string, patterns: readonly Params[], handle: Handler) {
    if (patterns.length) this.#rules.set(name, { patterns, handle });
    else if (!this.#rules.delete(name)) return;
    this.#enable().catch(() => {}); // the page has gone
  }

  async open(page: Session) {
    this.#page = page;
    page.on('Fetch.requestPaused', (request) => {
      this.#answer(request, page).catch(() => {}); // the request or its page has gone
    });
    await this.#enable();
  }

  async #enable() {
    const patterns = [...this.#rules.values()].flatMap((rule) => rule.patterns);
    if (patterns.length) await this.#page?.send('Fetch.enable', { patterns });
    else await this.#page?.send('Fetch.disable');
  }

  async #answer(request: Params, page: Session) {
    for (const { handle } of this.#rules.values()) if (await handle(request, page)) return;
    const isAnswered = request['responseStatusCode'] !== undefined;
    await page.send(isAnswered ? 'Fetch.continueResponse' : 'Fetch.continueRequest', {
      requestId: request['requestId'],
    });
  }
}
