import { withThinkBlock } from '#pages/base/think-block.ts';

/** A message or chunk with its reasoning in the text that is shown, and the service's own text beside it. */
export const withDisplayText = <Message extends Parameters<typeof withThinkBlock>[0]>(message: Message) => ({
  ...message,
  msg_content: withThinkBlock(message),
  msg_content_without_think: message.msg_content ?? '',
});
