import { type NotificationOptions, notificationBridge } from '#contract/bridge/notification.ts';
import { showNotification } from '#main/modules/notifications/show-notification.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { send } from '#main/utils/send.ts';
import { showWindow } from '#main/windows/show-window.ts';
import { getMainWindow } from '#main/windows/window-manager.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

/** Brings the window forward and lets one page go where the notification points. */
function openNotification(data: NotificationOptions['data']) {
  const window = getMainWindow();
  if (!window) return;
  showWindow(window);
  if (data)
    send(getTabController().getActivePage() ?? window.webContents, notificationBridge.onNotificationClick, data);
}

export function setupNotificationIPC() {
  handle(notificationBridge, {
    showNotification: (_caller, options) => {
      mustBe('record', { options });
      showNotification(options, getMainWindow(), openNotification);
      return { success: true };
    },
  });
}
