import type { AgentEvent } from '#contract/records/agent-event.ts';
import { isOfUser } from '../history/message-list.ts';
import { lookOnce, type Sending } from './find-sent.ts';
import type { SentMessage } from './post-message.ts';

/** Mostly the answer to the request comes first. */
const GRACE_MS = 1000;

const waiting = new Set<(chatId?: number) => void>();

/** A run that begins, or the stored message itself, says that a message has arrived. */
export function noteArrival({ chat_id: chatId, status_info: status, chat_message: message }: AgentEvent): void {
  if (chatId && (status || (message && isOfUser(message)))) for (const hear of waiting) hear(chatId);
}

/** Something may have been pushed when nobody heard it. */
export function lookForArrivals(): void {
  for (const hear of waiting) hear();
}

/** Answers once the push channel shows that the service has a message; its own answer may never come. */
export function whenPushed(sending: Sending, answered: Promise<unknown>): Promise<SentMessage> {
  const { promise, resolve } = Promise.withResolvers<SentMessage>();
  const hear = (chatId?: number) => {
    // A chat that was there before isn't the one that the message begins.
    const isOther = sending.chatId ? chatId !== sending.chatId : sending.knownIds.includes(chatId ?? 0);
    if (chatId && isOther) return;
    setTimeout(() => void look(), GRACE_MS);
  };
  const look = async () => {
    const sent = waiting.has(hear) && (await lookOnce(sending).catch(() => undefined));
    if (sent) resolve(sent);
  };
  waiting.add(hear);
  const end = () => void waiting.delete(hear);
  Promise.race([answered, promise]).then(end, end);
  return promise;
}
