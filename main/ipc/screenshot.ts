import { setTimeout as delay } from 'node:timers/promises';
import { screenshotBridge } from '#contract/bridge/screenshot.ts';
import { ScreenshotError, startScreenshot } from '#main/modules/screenshot/capture-region.ts';
import { failure } from '#main/utils/failure.ts';
import { hideMiniChatWindow, showMiniChatWindow } from '#main/windows/mini-chat.ts';
import { handle } from './handle.ts';

/** Time in which the hidden window leaves the screen. */
const HIDE_TIME = 100;

export function setupScreenshotIPC() {
  handle(screenshotBridge, {
    screenshotStart: async (_caller, workspaceDir) => {
      hideMiniChatWindow();
      await delay(HIDE_TIME);
      try {
        return { success: true, filePath: await startScreenshot(workspaceDir) };
      } catch (error) {
        console.error('[Screenshot IPC] Screenshot failed:', error);
        return { ...failure(error), errorType: error instanceof ScreenshotError ? error.type : 'error' };
      } finally {
        showMiniChatWindow();
      }
    },
  });
}
