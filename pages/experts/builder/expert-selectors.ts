import { createSelector } from '@reduxjs/toolkit';
import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import { withThinkBlock } from '#pages/base/think-block.ts';
import type { AppState } from '#pages/core/store/state.ts';

export const selectCurrentExperts = ({ expert }: AppState) => expert.experts[expert.activeTab];
export const selectCurrentPagination = ({ expert }: AppState) => expert.pagination[expert.activeTab];

type ShownMessage = ChatMessage | ChatMessageChunk;

/** The draft chat as it is shown: streamed messages stand in place of stored ones, oldest first. */
export const selectDraftMessages = createSelector(
  ({ expert }: AppState) => expert.draftMessages,
  ({ expert }: AppState) => expert.draftStreamMessages,
  (messages, streamed) =>
    joinMessages(messages, streamed).map((message) => ({ ...message, msg_content: withThinkBlock(message) || '' })),
);

export const selectPreviewMessages = createSelector(
  ({ expert }: AppState) => expert.previewMessages,
  ({ expert }: AppState) => expert.previewStreamMessages,
  joinMessages,
);

function joinMessages(
  messages: readonly ChatMessage[],
  streamed: Readonly<Record<number, ChatMessageChunk>>,
): ShownMessage[] {
  const joined = new Map<number, ShownMessage>(messages.map((message) => [message.msg_id, message]));
  for (const chunk of Object.values(streamed)) joined.set(chunk.msg_id, chunk);
  return [...joined.values()].toSorted((a, b) => a.timestamp - b.timestamp);
}
