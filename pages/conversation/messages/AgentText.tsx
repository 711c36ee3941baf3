import type { ChatMessage } from '#contract/records/message.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useChatIdContext } from '#pages/content/chat-surroundings.ts';
import { MessageMarkdown } from '#pages/content/MessageMarkdown.tsx';
import { selectStreamMessage } from '#pages/session/stream-slice.ts';
import { speaksToUser, textForUser } from '#pages/session/text-for-user.ts';

interface AgentTextProps {
  readonly message: ChatMessage;
  /** The text that a tool call says to the user, rather than that of the message. */
  readonly isSpoken?: boolean;
}

/** A text of the agent: as far as it is typed while it comes in, whole afterwards, in one and the same element. */
export function AgentText({ message, isSpoken = false }: AgentTextProps) {
  const chatId = useChatIdContext() ?? 0;
  const entry = useAppSelector(selectStreamMessage(chatId, message.msg_id));
  const isTyped = entry?.is_special_tool_call === isSpoken;
  const { msg_content: content, tool_call: call } = message;
  const whole = isSpoken ? speaksToUser(call) && textForUser(call) : content;
  const text = isTyped ? entry.msg_content : whole || '';
  const isGrowing = isTyped && entry.is_streaming;
  return (
    <MessageMarkdown msg_id={message.msg_id} isStreaming={isGrowing}>
      {text}
    </MessageMarkdown>
  );
}
