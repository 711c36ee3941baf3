import { EventEmitter } from 'node:events';
import type { Part } from '../part.ts';
import { contentsEvents, WebContents } from '../contents/web-contents.ts';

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
    this.emit('updated');
  }
  #apply(contents: WebContents) {
    contents.setColorScheme(this.shouldUseDarkColors ? 'dark' : 'light');
  }
}
export const nativeTheme = new NativeTheme();
