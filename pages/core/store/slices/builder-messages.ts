import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';

// The lists of the expert builder's two live chats.

/** Until the service has a message of the user's, it stands here without a chat, and its id is the time. */
const isSentForm = (shown: ChatMessage, stored: ChatMessage) =>
  !shown.chat_id && shown.msg_id === shown.timestamp && stored.chat_id && shown.msg_content === stored.msg_content;

/** A whole message takes the place of an earlier one, which may have had attachments that the new one leaves out. */
export function putBuilderMessage(messages: ChatMessage[], message: ChatMessage): void {
  const known = messages.findIndex(({ msg_id }) => msg_id === message.msg_id);
  const place = known < 0 ? messages.findIndex((shown) => isSentForm(shown, message)) : known;
  if (place < 0) messages.push(message);
  else messages[place] = { ...message, attachments: message.attachments ?? messages[place]?.attachments };
}

type Streams = Record<number, ChatMessageChunk>;

/** What the service has of a chat takes the place of what is older here; what came or was sent since stays. */
export function takeStored(messages: ChatMessage[], streams: Streams, stored: readonly ChatMessage[]): ChatMessage[] {
  const known = new Map(messages.map((message) => [message.msg_id, message]));
  for (const message of stored) {
    if ((known.get(message.msg_id)?.timestamp ?? 0) <= message.timestamp) putBuilderMessage(messages, message);
    if ((streams[message.msg_id]?.timestamp ?? Infinity) <= message.timestamp) delete streams[message.msg_id];
  }
  const places = new Map(stored.map(({ msg_id: id }, place) => [id, place]));
  const placeOf = ({ msg_id: id }: ChatMessage) => places.get(id) ?? stored.length;
  const newest = stored.at(-1)?.timestamp ?? 0;
  return messages
    .filter(({ msg_id: id, timestamp }) => places.has(id) || timestamp > newest)
    .toSorted((a, b) => placeOf(a) - placeOf(b));
}
