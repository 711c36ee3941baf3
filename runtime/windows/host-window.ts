import { EventEmitter } from 'node:events';
import type { WindowBounds } from '../browser/browser.ts';
import type { Session } from '../browser/devtools.ts';
import { engine } from '../browser/engine.ts';
import type { KeyReport } from '../pages/browser-keys.ts';
import type { Menus } from '../pages/host-menus.ts';
import type { Host, HostEvent } from '../pages/host-page.ts';

/** A window that a page has asked for with window.open. Its view keeps the tie to the opener. */
export type Popup = {
  readonly opener: HostWindow;
  readonly request: number;
  readonly frame: { readonly id: string; readonly partition: string };
};

/**
 * Chromium's side of one window: the host page with all its views. It emits what the page reports, 'close-button' when
 * the user presses that, and 'closed'.
 */
export class HostWindow extends EventEmitter {
  static #lastNumber = 0;
  readonly page: Promise<Session>;
  isClosed = false;
  /** Nothing is painted then. */
  isMinimized = false;
  #isClosing = false;

  constructor(bounds: WindowBounds, popup?: Popup) {
    super();
    this.setMaxListeners(0);
    this.page = this.#open(bounds, popup);
    this.page.catch(() => {}); // everyone who waits for it hears of it
  }

  async #open(bounds: WindowBounds, popup?: Popup) {
    const browser = await engine.browser;
    const number = ++HostWindow.#lastNumber;
    const page = await (popup ? openPopup(number, bounds, popup) : browser.openHostWindow(number, bounds));
    page.on('closed', () => {
      this.isClosed = true;
      this.emit('closed');
    });
    page.on('Runtime.bindingCalled', ({ name, payload }) => {
      if (name === 'reportCommand') return this.emit('command', Number(payload));
      const event = JSON.parse(payload) as HostEvent | KeyReport;
      return this.emit(name === 'reportKey' ? 'key' : event.type, event);
    });
    await Promise.all([
      page.send('Page.enable'),
      page.send('Runtime.enable'),
      ...['reportToRuntime', 'reportKey', 'reportCommand'].map((name) => page.send('Runtime.addBinding', { name })),
      page.evaluate(() => globalThis.host.connect()),
    ]);
    if (!engine.isHeadless) await this.#heedCloseButton(page);
    return page;
  }

  /** Chromium would close the window without a word. A page that somebody has touched can keep it for the moment. */
  async #heedCloseButton(page: Session) {
    page.on('Page.javascriptDialogOpening', () => {
      page.send('Page.handleJavaScriptDialog', { accept: this.#isClosing }).catch(() => {}); // it has closed
      if (!this.#isClosing) this.emit('close-button');
    });
    await page.run('onbeforeunload = (event) => event.preventDefault()', { userGesture: true });
  }

  /** Calls one of the host page's functions. */
  async call<Name extends keyof Host>(name: Name, ...args: Parameters<Host[Name]>) {
    const page = await this.page;
    return page.run(`host.${name}(...${JSON.stringify(args)})`) as Promise<Awaited<ReturnType<Host[Name]>>>;
  }

  async callMenus<Name extends keyof Menus>(name: Name, ...args: Parameters<Menus[Name]>) {
    const page = await this.page;
    await page.run(`menus.${name}(...${JSON.stringify(args)})`);
  }

  async close() {
    this.#isClosing = true;
    const { targetId } = await this.page;
    const { devtools } = await engine.browser;
    await devtools.send('Target.closeTarget', { targetId });
  }
}

/** Only a window that the opener's host page has opened itself can take the view over. */
async function openPopup(
  number: number,
  { left, top, width, height }: WindowBounds,
  { opener, request, frame }: Popup,
) {
  const browser = await engine.browser;
  const opened = browser.attachOpenedWindow(number);
  const features = `popup,left=${left},top=${top},width=${width! - 8},height=${height! - 8}`; // without the border
  const page = await opener.page;
  await page.run(`host.openWindow(${number}, '${features}')`, { userGesture: true });
  const host = await opened;
  await opener.call('attachWindow', request, number, frame);
  return host;
}
