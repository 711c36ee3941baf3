import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';
import { contentsEvents, WebContents } from '../contents/web-contents.ts';
import { BaseWindow, windowEvents } from '../windows/base-window.ts';
import type { HostWindow } from '../windows/host-window.ts';

type Source = 'system' | 'light' | 'dark';

/** The system's own choice stands in GTK's variable, or a test sets it. */
export class NativeTheme extends EventEmitter implements Part<Electron.NativeTheme> {
  #source: Source = 'system';
  #isSystemDark = (process.env['GTK_THEME'] ?? '').endsWith(':dark');
  readonly shouldUseHighContrastColors = false;
  readonly shouldUseInvertedColorScheme = false;
  readonly inForcedColorsMode = false;
  readonly prefersReducedTransparency = false;

  constructor() {
    super();
    contentsEvents.on('open', (contents: WebContents) => this.#apply(contents));
    windowEvents.on('opened', (window: BaseWindow) => this.#apply(window.host));
  }

  get shouldUseDarkColors() {
    return this.#source === 'system' ? this.#isSystemDark : this.#source === 'dark';
  }
  get shouldUseDarkColorsForSystemIntegratedUI() {
    return this.#isSystemDark;
  }
  get themeSource() {
    return this.#source;
  }
  set themeSource(source) {
    this.#source = source;
    this.#update();
  }

  /** As if the user had changed the desktop's colours; for tests. */
  setSystemDark(isDark: boolean) {
    this.#isSystemDark = isDark;
    this.#update();
  }

  #update() {
    for (const contents of WebContents.getAllWebContents()) this.#apply(contents);
    for (const { host } of BaseWindow.all.values()) this.#apply(host);
    this.emit('updated');
  }
  /** What `prefers-color-scheme` says: to the pages, and to the menus of each window. */
  #apply({ page }: WebContents | HostWindow) {
    const features = [{ name: 'prefers-color-scheme', value: this.shouldUseDarkColors ? 'dark' : 'light' }];
    page.then((session) => session.send('Emulation.setEmulatedMedia', { features })).catch(() => {}); // it has gone
  }
}
export const nativeTheme = new NativeTheme();
