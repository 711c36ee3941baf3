import type { BrowserWindow } from 'electron';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { markUnsaved } from '#main/modules/tabs/unsaved-work.ts';
import { failure } from '#main/utils/failure.ts';
import { windowManager } from '#main/windows/window-manager.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';
import { readBounds } from './read-bounds.ts';

export function setupTabIPC(getMainWindow: () => BrowserWindow | undefined) {
  const tabs = getTabController();
  handle(tabBridge, {
    init: (_caller, params) => {
      mustBe('record', { params });
      const bounds = readBounds(params.bounds);
      const window = windowManager.getWindowByType('main') ?? getMainWindow();
      if (!window) return failure('Main window not found');
      const type = windowManager.getWindowType();
      if (!windowManager.getWindowByType('main')) return failure(`Invalid window type: ${type}, expected 'main'`);
      return tabs.init(window, bounds);
    },
    destroy: () => tabs.destroy(),
    setBounds: (_caller, bounds) => {
      tabs.setBounds(readBounds(bounds));
      return { success: true };
    },
    createTab: (_caller, url) => {
      if (url !== undefined) mustBe('text', { url });
      return tabs.createTab(url);
    },
    closeTab: (_caller, tabId) => tabs.closeTab(tabId),
    mayCloseAll: () => (tabs.mayClose() ? { success: true } : failure('The user stays')),
    activateTab: (_caller, tabId) => tabs.activateTab(tabId),
    reportDrawn: (caller) => {
      tabs.noteDrawn(caller);
      return { success: true };
    },
    reportUnsaved: (caller, isUnsaved) => {
      markUnsaved(caller, isUnsaved === true);
      return { success: true };
    },
    setParentChatId: (caller, parentChatId) => {
      if (parentChatId !== null) mustBe('number', { parentChatId });
      const tabId = tabs.getTabIdByPageId(caller.id);
      return tabId ? tabs.setTabParentChatId(tabId, parentChatId) : failure('No tab found for the calling page');
    },
    findTabByParentChatId: (_caller, parentChatId) => ({
      success: true,
      tabId: tabs.findTabByParentChatId(parentChatId),
    }),
  });
}
