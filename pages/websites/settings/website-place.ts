import type { ChatWebsite } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** A website by its chat, whatever chat is open by now. */
export interface WebsitePlace {
  readonly chatId: number;
  readonly websiteId: number;
}

const websiteIn =
  ({ chatId, websiteId }: WebsitePlace) =>
  ({ history }: AppState): ChatWebsite | undefined =>
    history.chatHistoryMap[chatId]?.chat_websites?.[websiteId];

export const findWebsite = (place: WebsitePlace) => websiteIn(place)(appStore.getState());
export const useWebsite = (place: WebsitePlace) => useAppSelector(websiteIn(place));
