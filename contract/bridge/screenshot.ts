import { operation } from './table.ts';

export type ScreenshotResult =
  | { success: true; filePath: string; error?: undefined; errorType?: undefined }
  | { success: false; error: string; errorType: 'permission' | 'cancelled' | 'error' };

export const screenshotBridge = {
  screenshotStart: operation<(workspaceDir?: string) => ScreenshotResult>('screenshot:start'),
};
