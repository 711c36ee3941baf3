import { isProd } from '#main/config/env.ts';
import { ONBOARDING_WINDOW_HEIGHT, ONBOARDING_WINDOW_WIDTH } from '#main/config/windows.ts';
import { setupLoginMenu } from '#main/modules/menu/menu.ts';
import { buildWindow } from './build-window.ts';
import { createLogViewerWindow } from './log-viewer.ts';
import type { WindowContext } from './window-types.ts';

export async function createOnboardingWindow(context: WindowContext) {
  const size = { width: ONBOARDING_WINDOW_WIDTH, height: ONBOARDING_WINDOW_HEIGHT, resizable: false };
  const autoHideMenuBar = isProd && process.platform !== 'darwin';
  await buildWindow(context, 'onboarding', '/onboarding', { ...size, autoHideMenuBar }, () =>
    setupLoginMenu({ createLogViewerWindow }),
  );
}
