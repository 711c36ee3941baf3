import { pageChannel } from '#pages/core/page-channel.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { changeText, draftText, editDraft, moveDraft } from '../drafts/drafts.ts';
import { forgetDelayedMessages } from '../events/delayed-messages.ts';
import { streamActions } from '../streaming/stream-slice.ts';
import { historyActions } from './history-slice.ts';
import { initChatMessageHistory } from './open-chat.ts';

interface Removal {
  readonly chat_id: number;
  readonly msg_ids: readonly number[];
}

/** Takes messages out of a chat, also those that are being typed or are still to come. */
export function removeMessages({ chat_id, msg_ids }: Removal): void {
  const { dispatch } = appStore;
  forgetDelayedMessages(msg_ids);
  const typed = appStore.getState().stream.streamMessages[chat_id] ?? {};
  for (const msg_id of msg_ids.filter((id) => id in typed)) {
    dispatch(streamActions.completeStreamMessageTypewriter({ chat_id, msg_id }));
  }
  dispatch(historyActions.removeChatMessageHistory({ chat_id, msg_ids }));
}

const takenBack = new Set<number>();

/** The run that was under way still ends its messages: they must not come back. */
export const isTakenBack = (messageId: number): boolean => takenBack.has(messageId);

/** Removes what the user wants undone. */
export function takeBack(removal: Removal): void {
  for (const id of removal.msg_ids) {
    takenBack.add(id);
    keepEdit(removal.chat_id, id);
  }
  removeMessages(removal);
  // Until the service had the change, the run may have said more.
  const { chat_id } = removal;
  if (chat_id !== appStore.getState().history.currentChatId) return;
  void appStore.dispatch(initChatMessageHistory({ chat_id, needSelected: true, isReload: true, refetch: true }));
}

/** A message that the user was writing anew has lost its place: the text becomes the next message. */
function keepEdit(chatId: number, messageId: number): void {
  const draft = editDraft(messageId);
  const text = draftText(draft);
  if (!text) return;
  const message = appStore.getState().history.chatMessageHistory.find(({ msg_id: id }) => id === messageId);
  if (text === message?.msg_content) changeText(draft, '');
  else moveDraft(draft, String(chatId));
}

/** The service tells nobody what a user has taken back: the pages tell each other. */
const removals = pageChannel<Removal>('taken-back-messages');

export const followOtherPages = (): (() => void) => removals.hear(takeBack);

/** The same in the other tabs and windows that show the chat. */
export const takeBackElsewhere = (removal: Removal): void => removals.tell(removal);
