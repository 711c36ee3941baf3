import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { buildMessageTree, type MessageTree } from '#pages/content/steps/message-tree.ts';
import type { StreamMessage } from '#pages/chat/streaming/stream-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** The messages of a chat, and those of them that are being typed out. */
type SelectMessages = (
  state: AppState,
) => readonly [messages: readonly ChatMessage[], typed: Readonly<Record<number, StreamMessage>> | undefined];

const ofOpenChat: SelectMessages = ({ history, stream }) => [
  history.chatMessageHistory,
  stream.streamMessages[history.currentChatId ?? 0],
];

/**
 * The tree of a chat's messages, of the open one's if nothing is said. A text that streams in changes fifty times a
 * second and is read where it is drawn: the tree stays the same until something else changes as well.
 */
export function createMessageTreeSelector(select = ofOpenChat): (state: AppState) => MessageTree {
  let known: readonly ChatMessage[] | undefined;
  let tree: MessageTree | undefined;

  return (state) => {
    const [messages, typed] = select(state);
    const isSame = (message: ChatMessage, index: number) => {
      const before = known?.[index];
      return message === before || (typed?.[message.msg_id]?.isStreaming && before && hasOnlyGrown(before, message));
    };
    if (tree && messages.length === known?.length && messages.every(isSame)) return tree;
    tree = buildMessageTree(messages, tree);
    known = messages;
    return tree;
  };
}

function hasOnlyGrown(before: ChatMessage, now: ChatMessage): boolean {
  const isGrowing = [before, now].every(({ msg_type: type }) => type === MessageType.AgentMessageChunk);
  return (
    isGrowing &&
    before.msg_id === now.msg_id &&
    before.parent_msg_id === now.parent_msg_id &&
    Boolean(before.msg_content) === Boolean(now.msg_content) &&
    Object.keys(before.search_results ?? {}).length === Object.keys(now.search_results ?? {}).length &&
    before.tool_call?.tool_call_id === now.tool_call?.tool_call_id &&
    before.tool_call?.tool_call_status === now.tool_call?.tool_call_status
  );
}
