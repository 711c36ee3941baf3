import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { speaksToUser, textForUser } from '#pages/base/tool-calls/text-for-user.ts';

/** What the agent says in a message: in its own text, or by a tool that speaks to the user. */
export const textsOf = ({ msg_content: text, tool_call: call }: ChatMessage): readonly string[] =>
  speaksToUser(call) ? [text, textForUser(call)] : [text];

const known = new WeakMap<ChatMessage, boolean>();

/** Whether an HTML page begins in it. Each record is read once: all of a chat are asked again with every change. */
export function writesHtmlPage(message: ChatMessage): boolean {
  const writes =
    known.get(message) ??
    (message.msg_type !== MessageType.User &&
      textsOf(message).some((text) => /(?:```|~~~)[ \t]*html[^\n]*\n\s*[^\s`~]/i.test(text)));
  known.set(message, writes);
  return writes;
}
