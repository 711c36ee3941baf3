import { setTimeout as wait } from 'node:timers/promises';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';
import { send } from '#main/utils/send.ts';
import { bringToFrontAsync } from './bring-to-front.ts';
import { getMainWindow, windowManager } from './window-manager.ts';

/** Time in which the main window appears. */
const SHOW_TIME = 100;
/** Time in which a main page that has just opened gets its tabs. */
const TABS_TIME = 5000;

function refuse(reason: string) {
  logger.error(`[MiniChat] Chat not handed over: ${reason}`);
  return failure(reason);
}

/** Shows a chat of the quick-input window, or a new one, in the main window's active tab. */
export async function handOverChat(chatId?: number): Promise<Outcome> {
  await bringToFrontAsync();
  await wait(SHOW_TIME);
  const window = windowManager.getWindowByType('main') ?? getMainWindow();
  if (!window) return refuse('Main window not found');
  const tabs = getTabController();
  if (tabs.getParentWindow() !== window) await wait(TABS_TIME);
  if (tabs.getParentWindow() !== window) return refuse('TabController not bound to MainWindow');
  const page = tabs.getActivePage();
  if (!page) return refuse('No active tab view');
  send(page, miniChatBridge.onSelectChat, chatId);
  return { success: true };
}
