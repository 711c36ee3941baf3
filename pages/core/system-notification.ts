import type { NotificationOptions } from '#contract/bridge/notification.ts';

/** Shown by the system while the user is elsewhere. A click brings the main window and sends `data` to its tab. */
export async function showSystemNotification(notice: Partial<NotificationOptions>): Promise<void> {
  if (!notice.title) return;
  try {
    await desktopAPI.showNotification({ ...notice, title: notice.title, body: notice.body ?? '' });
  } catch (error) {
    console.error('[Notification] Failed to show notification via main process:', error);
  }
}
