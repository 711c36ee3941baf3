import { MessageType, type ChatMessage, type ChatMessageChunk } from '#contract/records/message.ts';

type Messages = readonly ChatMessage[];

export const byTime = (a: ChatMessage, b: ChatMessage): number => (a.timestamp || 0) - (b.timestamp || 0);

export const isOfUser = ({ msg_type: type }: ChatMessage) =>
  type === MessageType.User || type === MessageType.UserSelection;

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
  search_results: chunk.search_results,
  timestamp: chunk.timestamp,
});

/** A page of older messages in front of those that are there. */
export function prependMessages(messages: Messages, older: Messages): ChatMessage[] {
  const known = new Set(messages.map(({ msg_id: id }) => id));
  return [...older.filter(({ msg_id: id }) => !known.has(id)).toSorted(byTime), ...messages];
}

/** The message is on its way to the service: until it has an answer, its id is the time at which it was sent. */
const isBeingSent = ({ msg_id: id, timestamp, chat_id: chatId }: ChatMessage, sendingIn: number | undefined) =>
  sendingIn !== undefined && chatId === sendingIn && id === timestamp;

/** A message that comes over the push channel before its sending is answered takes the place of the one shown so far. */
export function adoptSent(messages: Messages, stored: ChatMessage, sendingIn: number | undefined): Messages {
  const isKnown = messages.some(({ msg_id: id }) => id === stored.msg_id);
  const place = messages.findLastIndex(
    (message) => isBeingSent(message, sendingIn) && message.msg_content === stored.msg_content,
  );
  const sent = messages[place];
  return isKnown || !sent ? messages : messages.with(place, { ...sent, msg_id: stored.msg_id, timestamp: 0 });
}

interface Reload {
  /** The newest messages as the service has them, by time. */
  readonly loaded: Messages;
  /** The list when they were asked for. */
  readonly asked: Messages;
  /** The chat, while a message to it is on its way. */
  readonly sendingIn?: number;
}

/**
 * The open chat brought up to date. The service's messages replace the present ones, but for what came or was sent
 * while the answer was on its way, and for older pages that the user has scrolled to.
 */
export function reloadMessages(shown: Messages, { loaded, asked, sendingIn }: Reload): ChatMessage[] {
  const present = sendingIn ? loaded.reduce((list, stored) => adoptSent(list, stored, sendingIn), shown) : shown;
  const inAnswer = new Map(loaded.map((message) => [message.msg_id, message]));
  const wasThere = new Set(asked);
  const hasGap = !present.some(({ msg_id: id }) => inAnswer.has(id));
  const start = loaded[0]?.timestamp ?? 0;

  const isOnItsWay = (message: ChatMessage) => isBeingSent(message, sendingIn);
  const older = present.filter(
    (message) => !hasGap && !inAnswer.has(message.msg_id) && message.timestamp < start && !isOnItsWay(message),
  );
  const newer = present.filter((message) => {
    const isNews = !wasThere.has(message) && message.timestamp >= (inAnswer.get(message.msg_id)?.timestamp ?? start);
    return isNews || isOnItsWay(message);
  });
  return newer.reduce(putMessage, [...older, ...loaded]);
}
