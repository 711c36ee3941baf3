import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { WebContents } from 'electron';
import { PageCall, SILENT } from './page-call.ts';
import { PageWorld } from './page-world.ts';

export const GONE = 'Browser not created or destroyed';
/** The longest time that a call waits for a page to load. */
const LOAD_WAIT = 5000;
const ENDING_TIME = 2000;
/** So long a page may still answer what the agent has done. */
const ANSWER_TIME = 1000;
/** Longer than any action, and not for ever, in case the page does not hear that it is over. */
const ACTING_TIME = 60_000;
const ASKS_FOR_FILE = 'The page asks for a file, which only the user can choose: let them take over';
const CRASHED = 'The page has crashed. Reload it or go to another one';

/**
 * The way to a foreign page: its DevTools protocol. That reaches the page while it loads and while its window is in the
 * background, and the page can't tell.
 */
export class PageConnection {
  private readonly page: WebContents;
  private readonly world = new PageWorld();
  private readonly calls = new Set<PageCall>();
  private isSilent = false;
  /** What the page's dialog says. Until the user has answered it, the page does nothing else. */
  private dialog: string | undefined;
  private fileDialogTimer: NodeJS.Timeout | undefined;

  constructor(page: WebContents) {
    this.page = page;
    page.debugger.on('message', (_event, method, { type, message }) => {
      // Pages that ask before they are left are left without asking.
      if (method === 'Page.javascriptDialogOpening' && type !== 'beforeunload') {
        this.dialog = `The page shows a dialog, which waits for the user: "${message}"`;
        this.stopCalls(this.dialog);
      }
      if (method === 'Page.javascriptDialogClosed') this.dialog = undefined;
      if (method === 'Page.fileChooserOpened') this.stopCalls(ASKS_FOR_FILE);
    });
    page.debugger.on('detach', () => {
      this.dialog = undefined;
      this.stopCalls('The connection to the page was lost');
    });
    page.on('render-process-gone', () => {
      this.dialog = undefined;
      this.stopCalls(CRASHED);
    });
    page.once('destroyed', () => this.stopCalls(GONE));
  }

  /** From now on we hear of the page's dialogs. */
  open() {
    void this.run((call) => call.send('Page.getFrameTree')).catch(() => {}); // the next call tries again
  }

  /** Runs one call of the agent. */
  async run<Result>(work: (call: PageCall) => Promise<Result>): Promise<Result> {
    if (this.dialog) throw new Error(this.dialog);
    const call = new PageCall((method, params) => this.send(method, params), this.world);
    this.calls.add(call);
    try {
      const result = await work(call);
      this.isSilent = false;
      return result;
    } catch (error) {
      this.isSilent = (error as Error).message === SILENT;
      throw error;
    } finally {
      this.calls.delete(call);
    }
  }

  /** A page that is busy for ever would not even make room for the next one. */
  async makeRoom(): Promise<void> {
    if (!this.isSilent) return;
    this.isSilent = false;
    const ended = once(this.page, 'render-process-gone');
    this.page.forcefullyCrashRenderer();
    await Promise.race([ended, sleep(ENDING_TIME)]);
  }

  /** Runs a call that acts on the page or reads it. One that is about to be replaced is no use to anybody. */
  act<Result>(work: (call: PageCall) => Promise<Result>): Promise<Result> {
    return this.run(async (call) => {
      if (this.page.isWaitingForResponse()) await this.waitFor(call, 'did-navigate');
      // What the agent clicks on may neither ask the user for a file nor write into their clipboard.
      clearTimeout(this.fileDialogTimer);
      await Promise.all([this.holdFileDialogs(true), call.run('keepClipboard', ACTING_TIME)]);
      try {
        return await work(call);
      } finally {
        await call.run('keepClipboard', ANSWER_TIME).catch(() => {}); // it has gone, or answers nothing
        this.fileDialogTimer = setTimeout(() => void this.holdFileDialogs(false), ANSWER_TIME);
      }
    });
  }

  private async holdFileDialogs(enabled: boolean): Promise<void> {
    await this.send('Page.setInterceptFileChooserDialog', { enabled }).catch(() => {}); // the page has gone
  }

  /** Waits for the page's load, but not for ever. */
  async waitForLoad(call: PageCall): Promise<void> {
    if (this.page.isLoadingMainFrame()) await this.waitFor(call, 'did-finish-load');
  }

  private async waitFor(call: PageCall, event: 'did-navigate' | 'did-finish-load'): Promise<void> {
    const over = new AbortController();
    const { signal } = over;
    const events = [event, 'did-stop-loading'].map((name) => once(this.page, name, { signal }));
    await Promise.race([call.pause(LOAD_WAIT), ...events]).finally(() => over.abort());
  }

  /** The connection may have been lost since the last call. */
  private async send(method: string, params?: object) {
    if (this.page.isCrashed()) throw new Error(CRASHED);
    const { debugger: devtools } = this.page;
    if (!devtools.isAttached()) {
      devtools.attach('1.3');
      await Promise.all([
        devtools.sendCommand('Page.enable'),
        // Pages act on clicks and keys only when they seem to have the focus. The user keeps it.
        devtools.sendCommand('Emulation.setFocusEmulationEnabled', { enabled: true }),
      ]);
    }
    return devtools.sendCommand(method, params);
  }

  private stopCalls(reason: string) {
    for (const call of this.calls) call.stop(reason);
  }
}
