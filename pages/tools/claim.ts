import { pageChannel } from '#pages/core/page-channel.ts';

/**
 * Every page that shows a chat hears of its tool calls, and each asks the user where it must. The page that gets an
 * answer first, or needs none, claims the call: it alone runs it and reports. The others close their question.
 */
const knownCalls = new Set<string>();
const claimedElsewhere = new Set<string>();
const listeners = new Map<string, () => void>();
const claims = pageChannel<string>('claimed-tool-calls');
let isListening = false;

const lockName = (callId: string) => `tool-call:${callId}`;

function listen(): void {
  if (isListening) return;
  isListening = true;
  claims.hear((callId) => {
    claimedElsewhere.add(callId);
    listeners.get(callId)?.();
  });
}

/** Whether this page is to deal with a call. It is not when the call was given to it before, or a page has claimed it. */
export async function takeUpCall(callId: string): Promise<boolean> {
  if (knownCalls.has(callId)) return false;
  knownCalls.add(callId);
  listen();
  const { held = [] } = await navigator.locks.query();
  return !held.some(({ name }) => name === lockName(callId));
}

/** Answers whether the call is this page's to run. The lock is held until the page closes, so nobody runs it again. */
export async function claimCall(callId: string): Promise<boolean> {
  if (isClaimedElsewhere(callId)) return false;
  const { promise, resolve, reject } = Promise.withResolvers<boolean>();
  const hold = (lock: Lock | null) => {
    resolve(lock !== null);
    return lock ? new Promise<void>(() => {}) : undefined;
  };
  navigator.locks.request(lockName(callId), { ifAvailable: true }, hold).catch(reject);
  const isOurs = await promise;
  if (isOurs) claims.tell(callId);
  return isOurs;
}

/** For what needs no question, such as the moving of files. */
export const takeUpAndClaim = async (eventId: string): Promise<boolean> =>
  (await takeUpCall(eventId)) && claimCall(eventId);

export const isClaimedElsewhere = (callId: string): boolean => claimedElsewhere.has(callId);

/** Hears when another page claims the call; answers how to stop listening. */
export function onClaimedElsewhere(callId: string, listener: () => void): () => void {
  listeners.set(callId, listener);
  return () => void listeners.delete(callId);
}
