import { MessageType, type ChatMessage } from '#contract/records/message.ts';

/** Everything that the agent has said since the user's last message, up to this one. */
export function answerTextForCopy(messages: readonly ChatMessage[], index: number): string {
  const question = messages.slice(0, index).findLastIndex(({ msg_type: type }) => type === MessageType.User);
  return messages
    .slice(question + 1, index + 1)
    .map((message) => message.msg_content_without_think || message.msg_content || '')
    .map((text) => text.replace(/<citation[^>]*>[^]*?<\/citation>/g, ''))
    .filter((text) => text.trim())
    .join('\n\n');
}
