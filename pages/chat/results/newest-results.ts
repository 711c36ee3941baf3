import type { ChatMessage } from '#contract/records/message.ts';
import { FILE_MESSAGE_TYPES } from '#pages/core/chat-constants.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** The last message of the open task that brought files. */
export const selectNewestResults = ({ history }: AppState): ChatMessage | undefined =>
  history.chatMessageHistory.findLast(
    ({ msg_type: type, attachments }) => FILE_MESSAGE_TYPES.includes(type) && attachments?.length,
  );
