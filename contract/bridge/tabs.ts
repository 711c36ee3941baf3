import type { Done, Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

/** A rectangle in the main window's content, in whole pixels. */
export interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}
export interface TabInfo {
  id: string;
  title: string;
  url: string;
  isLoading: boolean;
  /** The top chat of the family that the tab shows. */
  parentChatId: number | null;
}
export interface TabState {
  tabs: TabInfo[];
  activeTabId: string | null;
}
export const MAX_TABS = 10;

export const tabBridge = {
  /** `hasTabs` when the window's tabs outlived the strip that opened them. */
  init: operation<(params: { bounds: Bounds }) => Outcome<{ hasTabs?: boolean }>>('tab:init'),
  destroy: operation<() => Outcome>('tab:destroy'),
  setBounds: operation<(bounds: Bounds) => Done>('tab:set-bounds'),
  createTab: operation<(url?: string) => Outcome<{ tabId: string }>>('tab:create'),
  closeTab: operation<(tabId: string) => Outcome>('tab:close'),
  /** Asks the user about each tab that holds unsaved work. Fails when one of them is to stay. */
  mayCloseAll: operation<() => Outcome>('tab:may-close-all'),
  activateTab: operation<(tabId: string) => Outcome>('tab:activate'),
  setParentChatId: operation<(parentChatId: number | null) => Outcome>('tab:set-parent-chat-id'),
  findTabByParentChatId: operation<(parentChatId: number) => Outcome<{ tabId: string | null }>>('tab:find-by-parent'),
  /** The page shows its frame: a window that was held back until then comes up. */
  reportDrawn: operation<() => Done>('tab:report-drawn'),
  /** Whether the page holds work that would be lost with it: its tab then closes only after a question. */
  reportUnsaved: operation<(isUnsaved: boolean) => Done>('tab:report-unsaved'),

  onStateUpdated: event<TabState>('tab:state-updated'),
  onTabActivated: event<{ tabId: string }>('tab:activated'),
  /** Whether another tab lies over the page, which the browser still calls visible. A new page begins uncovered. */
  onCoveredChanged: event<boolean>('tab:covered-changed'),
};
