import { StudioTab } from '#pages/core/store/studio-tabs.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import type { AppDispatch } from '#pages/core/store/app-store.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { historyActions } from './history-slice.ts';

/** Shows a message in the panel beside the chat, or no longer. */
export const updateSelectedChatMessage =
  (message: ChatMessage | null) =>
  (dispatch: AppDispatch): void => {
    dispatch(historyActions.setSelectedChatMessage(message));
    if (!message) return;
    dispatch(globalActions.setIsMobileStudioZoom(true));
    dispatch(globalActions.setStudioOpen(true));
    dispatch(globalActions.setStudioSelectedKey(StudioTab.selected));
  };
