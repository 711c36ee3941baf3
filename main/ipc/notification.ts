import { notificationBridge } from '#contract/bridge/notification.ts';
import { showNotification } from '#main/modules/notifications/show-notification.ts';
import { openNotification } from '#main/windows/open-chat.ts';
import { getMainWindow } from '#main/windows/window-manager.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupNotificationIPC() {
  handle(notificationBridge, {
    showNotification: (_caller, options) => {
      mustBe('record', { options });
      showNotification(options, getMainWindow(), (data) => void openNotification(data));
      return { success: true };
    },
  });
}
