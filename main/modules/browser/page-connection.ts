import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { WebContents } from 'electron';
import type { TypedText } from '#inject/agent-page/guard-user.ts';
import { FrameGuards, HEAR_OF_FRAMES } from './frame-guards.ts';
import { PageCall, type Send, SILENT } from './page-call.ts';
import { PageDialogs } from './page-dialogs.ts';
import { PageWorld } from './page-world.ts';
import { TypedTexts } from './typed-texts.ts';
import { KEEP_TYPED, UserGuard } from './user-guard.ts';

export const GONE = 'Browser not created or destroyed';
export const STILL_LOADING = 'The page is still loading: more may come';
/** The longest time that a call waits for a page to load. */
const LOAD_WAIT = 5000;
/** Calls look so often whether the page's frames have loaded, with so many milliseconds between. */
const MOST_LOOKS = 20;
const LOOK_TIME = 100;
const ENDING_TIME = 2000;
const DOWNLOAD_TIME = 1000;
const MOST_NEWS = 5;
const MOST_LETTERS = 500;
const ASKS_FOR_FILE = 'The page asks for a file, which only the user can choose: let them take over';
const CRASHED = 'The page has crashed. Reload it or go to another one';
const waitsForUser = ({ text }: { readonly text: string }) =>
  `The page shows a dialog, which waits for the user: ${text}`;

/**
 * The way to a foreign page: its DevTools protocol. That reaches the page while it loads and while its window is in the
 * background, and the page can't tell.
 */
export class PageConnection {
  static readonly #byPage = new WeakMap<WebContents, PageConnection>();
  readonly #page: WebContents;
  readonly #world = new PageWorld();
  readonly #calls = new Set<PageCall>();
  #isSilent = false;
  readonly #dialogs = new PageDialogs((method, params) => this.#send(method, params));
  /** On for as long as the agent has the browser. */
  readonly #guard = new UserGuard((method, params) => this.#send(method, params));
  readonly #frameGuards: FrameGuards;
  #news: string[] = [];
  /** What the agent doesn't get to read, on later pages either. */
  readonly typed = new TypedTexts();
  /** What the user has typed into the page would be lost with it. */
  isFilledIn = false;
  readonly #onFilledIn: (isFilledIn: boolean) => void;
  /** Frames of the page's own site, which the agent reads with it. */
  readonly #loadingFrames = new Set<string>();
  /** Some frames never end to load, such as an advertisement's: what loads now is waited for only once. */
  #looksLeft = MOST_LOOKS;
  /** Resolves when the page that was asked for last turns out to be a file. */
  #download = Promise.withResolvers<void>();

  constructor(page: WebContents, onFilledIn: (isFilledIn: boolean) => void) {
    this.#page = page;
    this.#onFilledIn = onFilledIn;
    this.#frameGuards = new FrameGuards(page.debugger);
    PageConnection.#byPage.set(page, this);
    page.debugger.on('message', (_event, method, params, session) => !session && this.#noteFrame(method, params));
    page.debugger.on('message', (_event, method, { type, message, name, payload }) => {
      // Pages that ask before they are left are left without asking.
      if (method === 'Page.javascriptDialogOpening' && type !== 'beforeunload') this.#meetDialog(type, message);
      if (method === 'Page.javascriptDialogClosed') this.#dialogs.open = undefined;
      if (method === 'Runtime.bindingCalled' && name === KEEP_TYPED) {
        this.typed.note(JSON.parse(payload) as TypedText);
        this.#setFilledIn(!this.#guard.isOn);
      }
      if (method === 'Page.fileChooserOpened') {
        if (!this.#calls.size) this.tell(ASKS_FOR_FILE);
        this.#stopCalls(ASKS_FOR_FILE);
      }
    });
    page.debugger.on('detach', () => {
      this.#dialogs.open = undefined;
      this.#loadingFrames.clear();
      if (this.#guard.isOn !== undefined) this.#guard.renew();
      this.#stopCalls('The connection to the page was lost');
    });
    page.on('render-process-gone', () => {
      this.#dialogs.open = undefined;
      this.#stopCalls(CRASHED);
    });
    page.on('did-navigate', () => this.#setFilledIn(false));
    page.once('destroyed', () => {
      this.#setFilledIn(false);
      this.#stopCalls(GONE);
    });
  }

  #setFilledIn(isFilledIn: boolean) {
    if (isFilledIn === this.isFilledIn) return;
    this.isFilledIn = isFilledIn;
    this.#onFilledIn(isFilledIn);
  }

  #noteFrame(method: string, { frameId, frame }: { frameId: string; frame?: { parentId?: string } }) {
    if (method === 'Page.frameStartedLoading') {
      this.#loadingFrames.add(frameId);
      this.#looksLeft = MOST_LOOKS;
    }
    if (method === 'Page.frameStoppedLoading' || method === 'Page.frameDetached') this.#loadingFrames.delete(frameId);
    if (method !== 'Page.frameNavigated') return;
    void this.#guard.hear();
    if (!frame?.parentId) this.#loadingFrames.clear(); // they were those of the last page
  }

  /** From now on we hear of the page's dialogs. */
  open() {
    void this.run((call) => call.send('Page.getFrameTree')).catch(() => {}); // the next call tries again
  }

  #meetDialog(type: string, message: string) {
    this.#dialogs.meet(type, `"${message.slice(0, MOST_LETTERS)}"`);
    this.#closeAlert();
    if (this.#dialogs.open) this.#stopCalls(waitsForUser(this.#dialogs.open));
  }

  /** It leaves nothing to decide, so it doesn't hold up the agent. */
  #closeAlert() {
    const { type, text } = this.#dialogs.open ?? {};
    if (type !== 'alert' || !this.#guard.isOn) return;
    this.tell(`The page said: ${text}`);
    void this.#dialogs.close();
  }

  /** Keeps what the page itself doesn't show for the agent's next answer. What happens to the user is not its business. */
  tell(news: string) {
    if (this.#guard.isOn && this.#news.length < MOST_NEWS && !this.#news.includes(news)) this.#news.push(news);
  }

  /** The connection of a page that the agent has now. */
  static ofAgent(page: WebContents): PageConnection | undefined {
    const connection = PageConnection.#byPage.get(page);
    return connection && connection.#guard.isOn ? connection : undefined;
  }

  noteDownload(path: string) {
    this.tell(`A file is being saved as ${path}`);
    this.#download.resolve();
  }

  /** A download begins a moment after its page was given up. */
  async isDownloading(): Promise<boolean> {
    return Promise.race([this.#download.promise.then(() => true), sleep(DOWNLOAD_TIME, false)]);
  }

  takeNews(): string[] {
    return this.#news.splice(0);
  }

  /** Runs one call of the agent. */
  async run<Result>(work: (call: PageCall) => Promise<Result>): Promise<Result> {
    if (this.#dialogs.open) throw new Error(waitsForUser(this.#dialogs.open));
    const call = new PageCall(this.#send, this.#world, (frameId) => this.#frameGuards.findWay(frameId));
    this.#calls.add(call);
    try {
      const result = await work(call);
      this.#isSilent = false;
      return result;
    } catch (error) {
      this.#isSilent = (error as Error).message === SILENT;
      throw error;
    } finally {
      this.#calls.delete(call);
    }
  }

  /**
   * Before the agent leaves a page. One that is busy for ever, or shows one dialog after the other, would not even make
   * room for the next one. What a click has just sent, such as a sign-in, has to be answered first, or it is lost.
   */
  async makeRoom(): Promise<void> {
    this.#download = Promise.withResolvers();
    if (await this.#dialogs.end()) this.#isSilent = true;
    if (!this.#isSilent) return this.run((call) => this.#waitForResponse(call));
    this.#isSilent = false;
    const ended = once(this.#page, 'render-process-gone');
    this.#page.forcefullyCrashRenderer();
    await Promise.race([ended, sleep(ENDING_TIME)]);
  }

  /** Runs a call that acts on the page or reads it. One that is about to be replaced is no use to anybody. */
  act<Result>(work: (call: PageCall) => Promise<Result>): Promise<Result> {
    return this.run(async (call) => {
      await this.#waitForResponse(call);
      await Promise.all([this.#guard.switch(), this.#frameGuards.switch()]);
      await call.pause(0); // ends the call if the user has taken the browser over meanwhile
      return work(call);
    });
  }

  /** Says who has the browser now. */
  setAgentControl(isAgents: boolean) {
    this.#news = [];
    if (isAgents) this.#setFilledIn(false);
    else this.#stopCalls('The user has the browser now');
    void this.#guard.switch(isAgents); // the next call waits for both
    void this.#frameGuards.switch(isAgents);
    this.#closeAlert(); // the user may have left one open
  }

  /** Waits until the page that was asked for last takes the place of the one before, but not for ever. */
  async #waitForResponse(call: PageCall): Promise<void> {
    if (this.#page.isWaitingForResponse()) await this.#waitFor(call, 'did-navigate');
  }

  /** Waits for the page's load, but not for ever. */
  async waitForLoad(call = new PageCall(this.#send, this.#world)): Promise<void> {
    if (this.#page.isLoadingMainFrame()) await this.#waitFor(call, 'did-finish-load');
  }

  /** Waits until the next page has been there for a while, whether all of it has come or not. */
  async waitForUse(call: PageCall, signal: AbortSignal): Promise<void> {
    for (const event of ['did-navigate', 'dom-ready']) await once(this.#page, event, { signal });
    await call.pause(LOAD_WAIT);
    if (!signal.aborted) this.#looksLeft = 0; // who reads it need not wait once more
  }

  /** Waits also for frames, such as the one that shows what was just pressed in a list. Answers whether all are there. */
  async waitForWholePage(call: PageCall): Promise<boolean> {
    if (this.#looksLeft > 0) await this.waitForLoad(call);
    const isLoading = () => this.#loadingFrames.size > 0 || this.#page.isLoadingMainFrame();
    for (; isLoading() && this.#looksLeft > 0; this.#looksLeft -= 1) await call.pause(LOOK_TIME);
    return !isLoading();
  }

  async #waitFor(call: PageCall, event: 'did-navigate' | 'did-finish-load'): Promise<void> {
    const over = new AbortController();
    const { signal } = over;
    const events = [event, 'did-stop-loading'].map((name) => once(this.#page, name, { signal }));
    await Promise.race([call.pause(LOAD_WAIT), ...events]).finally(() => over.abort());
  }

  /** The connection may have been lost since the last call. */
  readonly #send: Send = async (method, params) => {
    if (this.#page.isCrashed()) throw new Error(CRASHED);
    const { debugger: devtools } = this.#page;
    if (!devtools.isAttached()) {
      devtools.attach('1.3');
      await Promise.all([
        ...HEAR_OF_FRAMES.map(([method, params]) => devtools.sendCommand(method, params)),
        // Pages act on clicks and keys only when they seem to have the focus. The user keeps it.
        devtools.sendCommand('Emulation.setFocusEmulationEnabled', { enabled: true }),
      ]);
    }
    return devtools.sendCommand(method, params);
  };

  #stopCalls(reason: string) {
    for (const call of this.#calls) call.stop(reason);
  }
}
