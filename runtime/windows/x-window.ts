import { promisify } from 'node:util';
import type { XEvent } from 'x11';
import { XDisplay } from './x-display.ts';

const REMOVE = 0;
const ADD = 1;
/** Otherwise the window manager looks for a place of its own whenever the window is shown. */
const PLACED_BY_PROGRAM = 1 | 4;
const MINIMUM_SIZE = 1 << 4;
const MAXIMUM_SIZE = 1 << 5;

/** After this time it is the user who makes a window active. */
const SETTLING_TIME = 500;

/** What only the X server and its window manager can do with one of our windows. */
export class XWindow {
  readonly #display: XDisplay;
  readonly id: number;

  #isShown: boolean;
  /** It hasn't been asked to take the keyboard. */
  #isQuiet: boolean;
  #title?: string;

  private constructor(display: XDisplay, id: number, isShown: boolean) {
    this.#display = display;
    this.id = id;
    this.#isShown = isShown;
    this.#isQuiet = !isShown;
    display.watchWindow(id);
    display.on('active', () => this.#leaveKeyboard());
    this.#leaveKeyboard();
    // Chromium shows its windows by itself, more than once
    display.on('MapNotify', ({ wid }: XEvent) => {
      if (wid === id && !this.#isShown) this.hide();
    });
    display.on('PropertyNotify', ({ wid, atom }: XEvent) => {
      if (wid === id) this.#keepTitle(atom).catch(() => {}); // it has closed
    });
  }

  /** Chromium gives it to each of its new windows. */
  #leaveKeyboard() {
    const { active, activeBefore } = this.#display;
    if (this.#isQuiet && active === this.id && activeBefore) this.#display.activate(activeBefore).catch(() => {}); // closed
  }

  /** The protocol doesn't tell a window's X11 number. So this must be called before the window is created. */
  static async find(isShown: boolean) {
    const display = await XDisplay.connect();
    return new XWindow(display, await display.nextHostWindow(), isShown);
  }

  /** Chromium writes the title only when its page's title changes, and the host page's never does. */
  async setTitle(title: string) {
    this.#title = title;
    for (const property of ['_NET_WM_NAME', 'WM_NAME'])
      await this.#display.write(this.id, property, 'UTF8_STRING', Buffer.from(title));
  }

  /** On a busy machine Chromium writes the host page's title after ours. */
  async #keepTitle(changed: number | undefined) {
    const title = this.#title;
    if (title === undefined || changed !== (await this.#display.atom('_NET_WM_NAME'))) return;
    if (String(await this.#display.read(this.id, '_NET_WM_NAME')) !== title) await this.setTitle(title);
  }

  /** Chromium draws no title bar for us, but the window manager does when it is asked. */
  async setFrame(hasFrame: boolean) {
    await this.#display.write(this.id, '_MOTIF_WM_HINTS', '_MOTIF_WM_HINTS', [2, 0, hasFrame ? 1 : 0, 0, 0]);
  }

  async setLimits([minWidth, minHeight]: readonly [number, number], [maxWidth, maxHeight]: readonly [number, number]) {
    const sizeFlags = (minWidth || minHeight ? MINIMUM_SIZE : 0) | (maxWidth || maxHeight ? MAXIMUM_SIZE : 0);
    const flags = PLACED_BY_PROGRAM | sizeFlags;
    const sizes = [minWidth, minHeight, maxWidth || 32_767, maxHeight || 32_767];
    const hints = [flags, 0, 0, 0, 0, ...sizes, ...Array.from({ length: 9 }, () => 0)];
    await this.#display.write(this.id, 'WM_NORMAL_HINTS', 'WM_SIZE_HINTS', hints);
  }

  /** Shows only what lies within this border. */
  async cutBorder(border: number, { width, height }: { width: number; height: number }) {
    const { client } = this.#display;
    const shape = await promisify(client.require).call(client, 'shape');
    shape.Rectangles(shape.Op.Set, shape.Kind.Bounding, this.id, border, border, [[0, 0, width, height]]);
  }

  /** Leaves the keyboard where it is; the window manager would give it to every new window that doesn't refuse it. */
  async show() {
    this.#isShown = true;
    setTimeout(() => (this.#isQuiet = false), SETTLING_TIME).unref();
    await this.#display.write(this.id, '_NET_WM_USER_TIME', 'CARDINAL', [0]);
    this.#display.client.MapWindow(this.id);
  }
  hide() {
    this.#isShown = false;
    this.#display.client.UnmapWindow(this.id);
  }
  /** The window manager forgets these when the window is hidden. */
  async setState(name: 'ABOVE' | 'SKIP_TASKBAR', isSet: boolean) {
    const state = await this.#display.atom(`_NET_WM_STATE_${name}`);
    await this.#display.ask(this.id, '_NET_WM_STATE', isSet ? ADD : REMOVE, state, 0, 1, 0);
  }
  /** From now on it keeps the keyboard when it gets it. */
  keepKeyboard() {
    this.#isQuiet = false;
  }
  activate() {
    return this.#display.activate(this.id);
  }

  /** Calls back with true when this window becomes the active one, and with false when another does. */
  watchActive(callback: (isActive: boolean) => void) {
    const listener = (id: number) => callback(id === this.id);
    this.#display.on('active', listener);
    return () => this.#display.off('active', listener);
  }
}
