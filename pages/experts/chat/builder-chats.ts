import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import { withDisplayText } from '#pages/chat/history/display-text.ts';
import { messageOfChunk } from '#pages/chat/history/message-list.ts';
import { buildMessageTree, type MessageTree } from '#pages/content/steps/message-tree.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** The chat in which an expert is built, or the one in which its draft is tried. */
export type BuilderChat = 'draft' | 'preview';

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
export function createBuilderTreeSelector(chat: BuilderChat): (state: AppState) => MessageTree {
  let known: readonly [messages: unknown, streams: unknown, tree: MessageTree] | undefined;
  return ({ expert }) => {
    const { [`${chat}Messages` as const]: messages, [`${chat}StreamMessages` as const]: streams } = expert;
    if (known?.[0] === messages && known[1] === streams) return known[2];
    const joined = new Map(messages.map((message) => [message.msg_id, once(message, withDisplayText)]));
    for (const chunk of Object.values(streams)) {
      joined.set(
        chunk.msg_id,
        once(chunk, (streamed) => messageOfChunk(withDisplayText(streamed))),
      );
    }
    known = [messages, streams, buildMessageTree([...joined.values()], known?.[2])];
    return known[2];
  };
}
