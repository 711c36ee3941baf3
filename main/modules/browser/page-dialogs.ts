import { setTimeout as sleep } from 'node:timers/promises';
import type { Send } from './page-call.ts';

/** A page that shows one dialog after the other shows the next one by then. */
const NEXT_TIME = 300;

/** What a page says and asks in dialogs. Until one is answered, the page does nothing else. */
export class PageDialogs {
  open: { readonly type: string; readonly text: string } | undefined;
  readonly #send: Send;
  #count = 0;
  #lastTime = -Infinity;

  constructor(send: Send) {
    this.#send = send;
  }

  meet(type: string, text: string) {
    this.open = { type, text };
    this.#count += 1;
    this.#lastTime = performance.now();
  }

  async close(): Promise<void> {
    this.open = undefined;
    await this.#send('Page.handleJavaScriptDialog', { accept: false }).catch(() => {}); // the user was faster
  }

  /** Closes what is open, as "Cancel" does. Answers whether the page goes on with the next one. */
  async end(): Promise<boolean> {
    const mayGoOn = this.open !== undefined || performance.now() - this.#lastTime < NEXT_TIME;
    if (!mayGoOn) return false;
    const count = this.#count;
    await this.close();
    await sleep(NEXT_TIME);
    return this.#count > count;
  }
}
