import { createSelector } from '@reduxjs/toolkit';
import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import { withDisplayText } from '#pages/chat/history/display-text.ts';
import { messageOfChunk } from '#pages/chat/history/message-list.ts';
import type { MessageTree } from '#pages/content/steps/message-tree.ts';
import { createMessageTreeSelector } from '#pages/conversation/messages/message-tree-selector.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** The chat in which an expert is built, or the one in which its draft is tried. */
export type BuilderChatName = 'draft' | 'preview';

/** Made once for each message: what has not changed is not drawn again. */
const drawn = new WeakMap<ChatMessage | ChatMessageChunk, ChatMessage>();

function once<Stored extends ChatMessage | ChatMessageChunk>(
  stored: Stored,
  toMessage: (stored: Stored) => ChatMessage,
) {
  const known = drawn.get(stored) ?? toMessage(stored);
  drawn.set(stored, known);
  return known;
}

/** The messages of one of the two chats as they are drawn: what streams in stands in place of what is stored. */
export function createBuilderTreeSelector(chat: BuilderChatName): (state: AppState) => MessageTree {
  const selectJoined = createSelector(
    ({ expert }: AppState) => expert[`${chat}Messages`],
    ({ expert }: AppState) => expert[`${chat}StreamMessages`],
    (messages, streams) => {
      const joined = new Map(messages.map((message) => [message.msg_id, once(message, withDisplayText)]));
      for (const chunk of Object.values(streams)) {
        const message = once(chunk, (streamed) => messageOfChunk(withDisplayText(streamed)));
        joined.set(chunk.msg_id, message);
      }
      return [...joined.values()];
    },
  );
  return createMessageTreeSelector((state) => [
    selectJoined(state),
    state.stream.streamMessages[state.expert[`${chat}ChatId`] ?? 0],
  ]);
}
