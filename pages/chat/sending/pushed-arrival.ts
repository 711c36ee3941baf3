import type { AgentEvent } from '#contract/records/agent-event.ts';
import { isOfUser } from '../history/message-list.ts';
import { findInChat, type Sending } from './find-sent.ts';
import type { SentMessage } from './post-message.ts';

/** Mostly the answer to the request comes first. */
const GRACE_MS = 1000;

const waiting = new Set<(chatId: number) => void>();

/** A run that begins, or the stored message itself, says that a message has arrived. */
export function noteArrival({ chat_id: chatId, status_info: status, chat_message: message }: AgentEvent): void {
  if (chatId && (status || (message && isOfUser(message)))) for (const hear of waiting) hear(chatId);
}

/** Answers once the push channel shows that the service has a message; its own answer may never come. */
export function whenPushed(sending: Sending, answered: Promise<unknown>): Promise<SentMessage> {
  const { promise, resolve } = Promise.withResolvers<SentMessage>();
  const hear = (chatId: number) => {
    // A chat that was there before isn't the one that the message begins.
    if (sending.chatId ? chatId !== sending.chatId : sending.knownIds.includes(chatId)) return;
    setTimeout(() => void look(chatId), GRACE_MS);
  };
  const look = async (chatId: number) => {
    const sent = waiting.has(hear) && (await findInChat(chatId, sending).catch(() => undefined));
    if (sent) resolve(sent);
  };
  waiting.add(hear);
  const end = () => void waiting.delete(hear);
  Promise.race([answered, promise]).then(end, end);
  return promise;
}
