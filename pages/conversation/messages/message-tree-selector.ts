import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { buildMessageTree, type MessageTree } from '#pages/content/steps/message-tree.ts';
import type { AppState } from '#pages/core/store/state.ts';

/**
 * The tree of the open chat's messages. A text that streams in changes fifty times a second and is read where it is
 * drawn: the tree stays the same until something else changes as well.
 */
export function createMessageTreeSelector(): (state: AppState) => MessageTree {
  let known: readonly ChatMessage[] | undefined;
  let tree: MessageTree | undefined;

  return ({ history, stream }) => {
    const { chatMessageHistory: messages, currentChatId } = history;
    const streams = stream.streamMessages[currentChatId ?? 0] ?? {};
    const isSame = (message: ChatMessage, index: number) => {
      const before = known?.[index];
      return message === before || (streams[message.msg_id]?.isStreaming && before && hasOnlyGrown(before, message));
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
