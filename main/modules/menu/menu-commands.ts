import { type BaseWindow, BrowserWindow, dialog, shell } from 'electron';
import { systemBridge } from '#contract/bridge/system.ts';
import type { Event } from '#contract/bridge/table.ts';
import { DOMAIN_URL, serviceSettings } from '#main/config/service.ts';
import { uploadLog } from '#main/modules/logs/upload-log.ts';
import { getUserInfo } from '#main/modules/store/settings-store.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { send } from '#main/utils/send.ts';

/** What the menus call of the windows above them. */
export interface MenuWindows {
  readonly showMainWindow: () => void;
  readonly createMiniChatWindow: () => Promise<void>;
  readonly createLogViewerWindow: () => Promise<void>;
}

/** Commands for a page reach the active tab; without one they do nothing. */
function tellActiveTab(event: Event<void>, showMainWindow: () => void) {
  const page = getTabController().getActivePage();
  if (!page) return;
  showMainWindow();
  send(page, event);
}
export const openSettings = (windows: MenuWindows) =>
  tellActiveTab(systemBridge.onMenuOpenSettings, windows.showMainWindow);
export const startNewChat = (windows: MenuWindows) => tellActiveTab(systemBridge.onMenuNewChat, windows.showMainWindow);

/** Loads what the user sees in a window again: in the main one that is a tab, whose neighbours go on. */
export function reloadPage(window: BaseWindow | undefined) {
  const tabs = getTabController();
  const activeTab = window === tabs.getParentWindow() ? tabs.getActivePage() : undefined;
  // A page in which nobody has pressed anything yet can't ask by itself, such as one beside the agent's browser.
  if (activeTab && !tabs.mayClose([tabs.getActiveTabId()!])) return;
  const page = activeTab ?? (window instanceof BrowserWindow ? window.webContents : undefined);
  page?.reload();
}

/** Closes the window in front, or in the main one its tab. */
export function closeTabOrWindow(window: BaseWindow | undefined) {
  const tabs = getTabController();
  if (window === tabs.getParentWindow()) tabs.closeActiveTab();
  else window?.close();
}

export const openContributorPage = () => shell.openExternal(serviceSettings.agentBuilderProgramUrl || DOMAIN_URL);
export const openDocs = () => shell.openExternal(`${DOMAIN_URL}/docs/changelog`);

/** Shows the numbers by which support finds the logs. */
export async function uploadLogs() {
  const answer = await uploadLog();
  if (!answer.success) return;
  const message = `uid: ${getUserInfo().realUserID ?? ''}\nuploadId: ${answer.uploadId}`;
  await dialog.showMessageBox({ message });
}
