import { desktopCapturer, systemPreferences } from 'electron';

export interface ScreenCapturePermissionResult {
  readonly hasPermission: boolean;
  readonly status: 'granted' | 'denied' | 'not-determined' | 'restricted' | 'unknown';
  readonly message?: string;
}

const REFUSALS = {
  denied:
    'Screen recording permission denied. Please grant permission in System Preferences > Security & Privacy > Privacy > Screen Recording',
  restricted: 'Screen recording is restricted on this device (e.g., parental controls)',
};

const getStatus = () => systemPreferences.getMediaAccessStatus('screen');

/** Asking for the screen is what makes macOS ask the user. */
const askForScreen = () => desktopCapturer.getSources({ types: ['screen'], thumbnailSize: { width: 1, height: 1 } });

async function requestPermission(): Promise<ScreenCapturePermissionResult> {
  console.log('[Screenshot] Requesting screen capture permission...');
  try {
    await askForScreen();
    return getStatus() === 'granted'
      ? { hasPermission: true, status: 'granted', message: 'Permission granted' }
      : { hasPermission: false, status: 'denied', message: 'Permission denied by user' };
  } catch (error) {
    console.error('[Screenshot] Failed to request permission:', error);
    return { hasPermission: false, status: 'not-determined', message: 'Failed to request permission' };
  }
}

/** Only macOS asks the user before an application may see the screen. */
export async function checkScreenCapturePermission(): Promise<ScreenCapturePermissionResult> {
  if (process.platform !== 'darwin') {
    const message = 'Screen capture permission is not required on this platform';
    return { hasPermission: true, status: 'granted', message };
  }
  try {
    const status = getStatus();
    console.log('[Screenshot] Current screen capture permission status:', status);
    if (status === 'granted') return { hasPermission: true, status };
    if (status === 'not-determined') return await requestPermission();
    if (status === 'unknown') return { hasPermission: false, status, message: `Unknown permission status: ${status}` };
    // macOS says so before it has asked as well. The question fails at once: its answer counts from the next start on.
    if (status === 'denied') await askForScreen().catch(() => {});
    return { hasPermission: false, status, message: REFUSALS[status] };
  } catch (error) {
    console.error('[Screenshot] Error checking screen capture permission:', error);
    return { hasPermission: false, status: 'unknown', message: `Error checking permission: ${String(error)}` };
  }
}
