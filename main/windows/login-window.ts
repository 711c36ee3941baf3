import { LOGIN_WINDOW_HEIGHT, LOGIN_WINDOW_WIDTH } from '#main/config/windows.ts';
import { setupLoginMenu } from '#main/modules/menu/menu.ts';
import { buildWindow } from './build-window.ts';
import { createLogViewerWindow } from './log-viewer.ts';
import type { WindowContext } from './window-types.ts';

export async function createLoginWindow(context: WindowContext) {
  const size = { width: LOGIN_WINDOW_WIDTH, height: LOGIN_WINDOW_HEIGHT, resizable: false };
  await buildWindow(context, 'login', '/login', size, () => setupLoginMenu({ createLogViewerWindow }));
}
