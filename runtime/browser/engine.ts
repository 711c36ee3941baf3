import { startLoopbackServer, type AnswerPage } from '../server/loopback-server.ts';
import { Browser } from './browser.ts';
import { prepareProfile } from './profile.ts';

type StartOptions = { readonly profile: string; readonly isHeadless: boolean; readonly answerPage: AnswerPage };

/** The browser of this process. Windows and views wait for it; the application doesn't have to. */
class Engine {
  #setBrowser!: (browser: Browser) => void;
  readonly browser = new Promise<Browser>((resolve) => (this.#setBrowser = resolve));
  #setLaunched!: () => void;
  /** Chromium has been started, which is well before it answers. */
  readonly launched = new Promise<void>((resolve) => (this.#setLaunched = resolve));
  isHeadless = true;
  profile = '';
  #started: Browser | undefined;

  /** Resolves when Chromium answers. */
  async start({ profile, isHeadless, answerPage }: StartOptions) {
    this.isHeadless = isHeadless;
    this.profile = profile;
    const port = await startLoopbackServer(answerPage);
    const { hostOrigin } = await prepareProfile(profile, port);
    const browser = new Browser({ profile, port, isHeadless });
    browser.hostOrigin = hostOrigin;
    this.#started = browser;
    this.#setLaunched();
    await browser.start();
    this.#setBrowser(browser);
  }

  get isStarted() {
    return this.#started !== undefined;
  }

  async close() {
    await this.#started?.close();
  }
}
export const engine = new Engine();
