import type { SendMessageRequest } from '#contract/records/chat.ts';
import { findSent, type Sending } from './find-sent.ts';
import { whenPushed } from './pushed-arrival.ts';
import { postMessage, type SentMessage, type Unsent } from './post-message.ts';

/** Hands a message to the service; when only the answer was lost, finds out whether it came. */
export async function postAndFind(request: SendMessageRequest, sending: Sending): Promise<SentMessage | Unsent> {
  const posted = postMessage(request);
  const answer = await Promise.race([posted, whenPushed(sending, posted)]);
  return 'notice' in answer && answer.isInDoubt ? ((await findSent(sending)) ?? answer) : answer;
}
