import type { ChatStatus } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { whenState } from '#pages/core/store/when-state.ts';

// Messages to one chat reach the service one after the other, as they were written. One that it doesn't take sends those
// behind it back as well: without it they may make no sense.

/** The ways back of messages that wait, by the time of sending. */
const waysBack = new Map<number, () => void>();
/** Messages that still stand in the box where they were written. */
const inBoxes = new Set<number>();
/** Messages that were on their way when the user held the agent, with the status in which it was to stand still. */
const calledOff = new Map<number, ChatStatus>();

/** What is on its way to the same chat, the oldest first. */
function onTheirWay(chatId: number | undefined): number[] {
  const { sending } = appStore.getState().history;
  return Object.keys(sending)
    .map(Number)
    .filter((sentAt) => sending[sentAt] === chatId);
}

const companions = (sentAt: number) => onTheirWay(appStore.getState().history.sending[sentAt]);

/** Whether a press of Enter may be the second one for the same message. */
export const isInBox = (chatId: number): boolean => onTheirWay(chatId).some((sentAt) => inBoxes.has(sentAt));

export const putInBox = (sentAt: number): void => void inBoxes.add(sentAt);
export const takeOutOfBox = (sentAt: number): void => void inBoxes.delete(sentAt);

/** The status in which the agent is to stand still after a message, if that was called off. */
export const haltAfter = (sentAt: number): ChatStatus | undefined => calledOff.get(sentAt);
export const isNext = (sentAt: number): boolean => companions(sentAt)[0] === sentAt;

/** Answers whether the message may go to the service now; if not, it was sent back. */
export async function waitForTurn(sentAt: number, sendBack: () => void, prepared: Promise<void>): Promise<boolean> {
  waysBack.set(sentAt, sendBack);
  await whenState(() => isNext(sentAt) || !waysBack.has(sentAt));
  await prepared;
  return waysBack.delete(sentAt);
}

/** The newest go back first, so that all stand there in their order. */
function sendBack(messages: readonly number[]): void {
  for (const sentAt of messages.toReversed()) {
    const goBack = waysBack.get(sentAt);
    waysBack.delete(sentAt);
    goBack?.();
  }
}

export async function sendBackThoseBehind(sentAt: number): Promise<void> {
  // One whose files are still on their way waits a moment later.
  await whenState(() => !companions(sentAt).some((other) => inBoxes.has(other)));
  sendBack(companions(sentAt).filter((other) => other > sentAt));
}

/**
 * The user wants quiet in a chat: what the service doesn't have yet comes back. It may be taking one right now, whose run
 * must then be halted as soon as it begins.
 */
export function callOff(chatId: number, status: ChatStatus): void {
  const messages = onTheirWay(chatId);
  for (const sentAt of messages) calledOff.set(sentAt, status);
  sendBack(messages);
}
