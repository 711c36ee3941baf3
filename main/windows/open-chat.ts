import { setTimeout as wait } from 'node:timers/promises';
import type { WebContents } from 'electron';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import { type NotificationOptions, notificationBridge } from '#contract/bridge/notification.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { getPageURL } from '#main/config/routes.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';
import { send } from '#main/utils/send.ts';
import { bringToFrontAsync } from './bring-to-front.ts';
import { windowManager } from './window-manager.ts';

/** Time in which a main window whose page is there gets its tabs. */
const TABS_TIME = 5000;
const PAUSE = 50;

function refuse(reason: string) {
  logger.error(`[Window] Chat not opened: ${reason}`);
  return failure(reason);
}

/** Shows a chat, or what else the page is told, in the main window's active tab. A closed window is opened first. */
async function openInMainWindow(chatId: number | undefined, tell: (page: WebContents) => void): Promise<Outcome> {
  const tabs = getTabController();
  const listening = tabs.getActivePage();
  await bringToFrontAsync();
  const window = windowManager.getWindowByType('main');
  if (!window) return refuse('Main window not found');
  for (let end = Date.now() + TABS_TIME; Date.now() < end; await wait(PAUSE)) {
    if (window.isDestroyed()) break;
    // On a busy machine that alone can take long.
    if (window.webContents.isLoading()) end = Date.now() + TABS_TIME;
    const page = tabs.getParentWindow() === window ? tabs.getActivePage() : undefined;
    if (!page) continue;
    if (page === listening && tabs.isDrawn(page)) tell(page);
    // A page that is only starting hears nothing yet, but it knows its address.
    else if (chatId && chatId > 0) void page.loadURL(`${getPageURL('/chat')}?id=${chatId}`).catch(() => {});
    return { success: true };
  }
  return refuse('TabController not bound to MainWindow');
}

/** Goes on with a chat of the quick-input window, or starts a new one. */
export const handOverChat = (chatId?: number) =>
  openInMainWindow(chatId, (page) => send(page, miniChatBridge.onSelectChat, chatId));

/** Goes where a notification points. */
export const openNotification = (data: NotificationOptions['data'] = {}) =>
  openInMainWindow(data.chatId, (page) => send(page, notificationBridge.onNotificationClick, data));
