import { appStore } from '#pages/core/store/app-store.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';

/**
 * The agent begins to use its browser: the panel shows it. A panel that the user has closed, or that shows
 * something else, stays as it is.
 */
export function openBrowserPanel(chatId: number): void {
  const { dispatch } = appStore;
  const { history, studio } = appStore.getState();
  if (history.currentChatId !== chatId || studio.studioTabs.includes(StudioTab.browserView)) return;
  dispatch(studioActions.openByItself());
  const { isStudioOpen, studioTabs, studioSelectedKey } = appStore.getState().studio;
  const isFree = isStudioOpen && studioSelectedKey === StudioTab.default;
  if (isFree) dispatch(studioActions.setStudioSelectedKey(StudioTab.browserView));
  else dispatch(studioActions.setStudioTabs([...studioTabs, StudioTab.browserView]));
}
