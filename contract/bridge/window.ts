import type { Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

/** What the shell hands to the system's browser, mail program or telephone. Other schemes could start any program. */
export const OUTSIDE_SCHEMES = ['http:', 'https:', 'mailto:', 'tel:'];

/** All act on the current top-level window; the answers are absent while there is none. */
export const windowBridge = {
  /** Refuses all but `OUTSIDE_SCHEMES`. */
  openExternal: operation<(url: string) => Outcome>('window:open-external'),
  windowMinimize: operation<() => void>('window:minimize'),
  windowMaximize: operation<() => boolean | undefined>('window:maximize'),
  windowClose: operation<() => void>('window:close'),
  isMaximized: operation<() => boolean | undefined>('window:is-maximized'),
  isFullScreen: operation<() => boolean | undefined>('window:is-full-screen'),

  /** The user is back in the window. A page whose frame or neighbour has the keyboard would not notice. */
  onWindowFocused: event('window:focused'),
  onMaximizedChanged: event<boolean>('window:maximized-changed'),
  onFullScreenChanged: event<boolean>('window:full-screen-changed'),
};
