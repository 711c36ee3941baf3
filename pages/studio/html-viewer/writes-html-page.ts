import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { speaksToUser, textForUser } from '#pages/base/tool-calls/text-for-user.ts';

/** What the agent says in a message: in its own text, or by a tool that speaks to the user. */
export const textsOf = ({ msg_content: text, tool_call: call }: ChatMessage): readonly string[] =>
  speaksToUser(call) ? [text, textForUser(call)] : [text];

/** Whether an HTML page begins in it. */
export const writesHtmlPage = (message: ChatMessage): boolean =>
  message.msg_type !== MessageType.User &&
  textsOf(message).some((text) => /(?:```|~~~)[ \t]*html[^\n]*\n\s*[^\s`~]/i.test(text));
