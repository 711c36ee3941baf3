import { MessageType } from '#contract/records/codes.ts';
import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';

type Messages = readonly ChatMessage[];

export const byTime = (a: ChatMessage, b: ChatMessage): number => (a.timestamp || 0) - (b.timestamp || 0);

const isChunk = ({ msg_type: type }: ChatMessage) => type === MessageType.AgentMessageChunk;

/**
 * Puts a message in the place of the one with its id, or at the end. What comes late changes nothing: an older state
 * of the message, or a chunk of one that is complete.
 */
export function putMessage(messages: Messages, message: ChatMessage): ChatMessage[] {
  const place = messages.findLastIndex(({ msg_id: id }) => id === message.msg_id);
  const present = messages[place];
  if (!present) return [...messages, message];
  if (isChunk(present) && !isChunk(message)) return messages.with(place, message);
  const isLate = isChunk(message) && !isChunk(present);
  const isCurrent = isLate ? message.timestamp > present.timestamp : !(message.timestamp < present.timestamp);
  return isCurrent ? messages.with(place, message) : (messages as ChatMessage[]);
}

/** A chunk as a message of the list; its text is ready to be shown. */
export const messageOfChunk = (chunk: ChatMessageChunk & Pick<ChatMessage, 'msg_content_without_think'>) => ({
  msg_id: chunk.msg_id,
  msg_type: MessageType.AgentMessageChunk,
  parent_msg_id: chunk.parent_msg_id,
  msg_content: chunk.msg_content ?? '',
  msg_content_without_think: chunk.msg_content_without_think,
  tool_call: chunk.tool_calls?.[0],
  timestamp: chunk.timestamp,
});

/** A page of older messages in front of those that are there. */
export function prependMessages(messages: Messages, older: Messages): ChatMessage[] {
  const known = new Set(messages.map(({ msg_id: id }) => id));
  return [...older.filter(({ msg_id: id }) => !known.has(id)).toSorted(byTime), ...messages];
}

/** The message was shown before the service knew it: its id is the time at which it was sent. */
const isProvisional = ({ msg_id: id, timestamp, msg_type: type }: ChatMessage) =>
  id === timestamp && (type === MessageType.User || type === MessageType.UserSelection);

interface Reload {
  /** The newest messages as the service has them, by time. */
  readonly loaded: Messages;
  /** The list when they were asked for. */
  readonly asked: Messages;
  readonly isSending: boolean;
}

/**
 * The open chat brought up to date. The service's messages replace the present ones, but for what came or was sent
 * while the answer was on its way, and for older pages that the user has scrolled to.
 */
export function reloadMessages(present: Messages, { loaded, asked, isSending }: Reload): ChatMessage[] {
  const inAnswer = new Map(loaded.map((message) => [message.msg_id, message]));
  const wasThere = new Set(asked);
  const hasGap = !present.some(({ msg_id: id }) => inAnswer.has(id));
  const start = loaded[0]?.timestamp ?? 0;

  const older = hasGap ? [] : present.filter(({ msg_id: id, timestamp }) => !inAnswer.has(id) && timestamp < start);
  const newer = present.filter(
    (message) =>
      (!wasThere.has(message) && message.timestamp >= (inAnswer.get(message.msg_id)?.timestamp ?? start)) ||
      (isSending && isProvisional(message)),
  );
  return newer.reduce(putMessage, [...older, ...loaded]);
}
