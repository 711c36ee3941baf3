import type { BrowserWindow } from 'electron';

export function showWindow(window: BrowserWindow) {
  if (window.isMinimized()) window.restore();
  window.show();
  window.focus();
}

/** A window is made hidden and appears with its first frame, so that nobody sees it empty. */
export function showWhenReady(window: BrowserWindow) {
  window.once('ready-to-show', () => showWindow(window));
}
