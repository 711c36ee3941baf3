import type { BrowserWindow } from 'electron';

/** What a link needs of the windows above. */
export interface DeepLinkWindows {
  /** The current top-level window, of whichever type. */
  readonly getMainWindow: () => BrowserWindow | undefined;
  readonly getWindowByType: (type: 'main') => BrowserWindow | undefined;
  readonly switchToMainWindow: () => Promise<void>;
  /** Opens the initial window when there is none. */
  readonly bringToFront: () => void;
  /** For another user: those of the former one still show what was theirs. */
  readonly startPagesAnew: () => void;
}
