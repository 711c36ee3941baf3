import { expect, test, vi } from 'vitest';

const getSources = vi.hoisted(() => vi.fn(() => Promise.reject(new Error('Failed to get sources.'))));
vi.mock('electron', () => ({
  desktopCapturer: { getSources },
  systemPreferences: { getMediaAccessStatus: () => 'denied' },
}));
const { checkScreenCapturePermission } = await import('./capture-permission.ts');

Object.defineProperty(process, 'platform', { value: 'darwin' });

test('macOS is made to ask the user, though it says "denied" before anybody was asked', async () => {
  expect(await checkScreenCapturePermission()).toMatchObject({ hasPermission: false, status: 'denied' });
  expect(getSources).toHaveBeenCalledOnce();
});
