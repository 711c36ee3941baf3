import { app } from 'electron';
import { logger } from '#main/utils/logger.ts';
import { showWindow } from './show-window.ts';
import { getMainWindow, windowManager } from './window-manager.ts';

function showCurrentWindow() {
  const window = getMainWindow();
  if (!window) return;
  showWindow(window);
  void app.dock?.show();
}

/** Shows the current window, and opens the initial one when there is none. */
export function bringToFront() {
  // The builder makes the new window current before it waits for anything.
  if (!getMainWindow()) {
    windowManager.createInitialWindow().catch((error: unknown) => logger.error({ msg: '[Window] No window:', error }));
  }
  showCurrentWindow();
  console.log('[Window] Bring to front');
}

/** The same, and waits until an initial window has been built. */
export async function bringToFrontAsync() {
  if (!getMainWindow()) await windowManager.createInitialWindow();
  showCurrentWindow();
}
