import type { BrowserWindow } from 'electron';

/** The top-level windows, of which one is shown at a time; others are destroyed in this order. */
export const ALL_WINDOW_TYPES = ['onboarding', 'login', 'main'] as const;
export type WindowType = (typeof ALL_WINDOW_TYPES)[number];

/** What a window's builder may do with the registry above it. */
export interface WindowContext {
  /** The current window. */
  readonly getWindow: () => BrowserWindow | undefined;
  /** Makes a new window the current one of its type. */
  readonly setWindow: (type: WindowType, window: BrowserWindow) => void;
}
