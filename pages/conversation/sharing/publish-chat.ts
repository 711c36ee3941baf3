import { ChatStatus } from '#contract/records/chat.ts';
import { type TextKey, t } from '#pages/base/translate.ts';
import type { ChatRecord } from '#pages/chat/history/history-slice.ts';
import { byTime } from '#pages/chat/history/message-list.ts';
import { done } from '#pages/core/api/done.ts';
import { galleryFeedApi } from '#pages/core/api/gallery.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { toast } from '#pages/core/toast.ts';

const AT_REST: readonly (ChatStatus | undefined)[] = [ChatStatus.Finished, ChatStatus.WaitInput];

/** What keeps a chat out of the gallery, in words for the user. */
export function reasonNotToPublish(chat: ChatRecord, isOfTeam: boolean): TextKey | undefined {
  if (isOfTeam) return 'could_not_publish_this_chat';
  if (chat.is_remix) return 'remix_not_support_publish_to_gallery';
  return AT_REST.includes(chat.chat_status) ? undefined : 'could_not_publish_unfinished_chat';
}

/** Opens the dialog that puts the open chat into the gallery, unless it is there as it is now. */
export async function publishChat(chatId: number): Promise<void> {
  const answer = await done(galleryFeedApi.fetchGalleryDetail({ chat_id: chatId }), 'unexpected_error');
  const { currentChatId, chatMessageHistory } = appStore.getState().history;
  if (!answer || currentChatId !== chatId) return;
  const newest = chatMessageHistory.toSorted(byTime).at(-1)?.msg_id;
  const isThere = answer.gallery_details?.some(({ last_message_id: last }) => last === newest);
  if (isThere) toast.error(t('has_published_to_gallery'));
  else openDialog('publish', { chatId });
}
