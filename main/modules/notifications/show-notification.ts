import { type BrowserWindow, Notification } from 'electron';
import type { NotificationOptions } from '#contract/bridge/notification.ts';
import { getResourcePath } from '#main/modules/tray/resource-path.ts';
import { rememberIfNew } from './repeated-notification.ts';

/** The system keeps no hold of its own: a forgotten notification would no longer hear its click. */
const openNotifications = new Set<Notification>();

/** Pages also name pictures of the web, which the system does not load. */
const getIcon = (icon: string | undefined) =>
  icon && !/^https?:/.test(icon) ? icon : getResourcePath('trayTemplate.png');

/** Tells the user something, unless they are looking at the application anyway. */
export function showNotification(
  options: NotificationOptions,
  window: BrowserWindow | undefined,
  onClick: (data: NotificationOptions['data']) => void,
) {
  if (!Notification.isSupported()) {
    console.warn('[Notification] System notifications not supported');
    return;
  }
  if (window?.isFocused() || !rememberIfNew(options, performance.now())) return;
  const { title, body, silent = false, icon, data } = options;
  const notification = new Notification({ title, body, silent, icon: getIcon(icon) });
  openNotifications.add(notification);
  notification.on('close', () => openNotifications.delete(notification));
  notification.on('click', () => {
    openNotifications.delete(notification);
    onClick(data);
  });
  notification.show();
}
