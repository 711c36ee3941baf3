import type { ChatMessage } from '#contract/records/message.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import type { AppDispatch } from '#pages/core/store/app-store.ts';
import { historyActions } from './history-slice.ts';

/** Shows a message in the panel beside the chat, or no longer. */
export const updateSelectedChatMessage =
  (message: ChatMessage | null) =>
  (dispatch: AppDispatch): void => {
    dispatch(historyActions.setSelectedChatMessage(message));
    if (!message) return;
    dispatch(studioActions.setStudioOpen(true));
    dispatch(studioActions.setStudioSelectedKey(StudioTab.selected));
  };
