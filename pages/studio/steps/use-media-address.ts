import { useCallback } from 'react';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { storedFileUrl } from '#pages/chat/results/stored-file-url.ts';
import { useChatIdContext } from '#pages/content/chat-surroundings.ts';

/** Where a picture or film of a step can be loaded from: the web, or the workspace of its chat. */
export function useMediaAddress(): (place: string) => string {
  const chatId = useChatIdContext();
  return useCallback((place) => webAddress(place) ?? (chatId && place ? storedFileUrl(chatId, place) : ''), [chatId]);
}
