import type { ChatMessage } from '#contract/records/message.ts';

/** Time for the typewriter to come near the end of a message before its complete form takes over. */
const DELAY_MS = 2000;

const timers = new Map<number, ReturnType<typeof setTimeout>>();

export function applyLater(message: ChatMessage, apply: () => void): void {
  const timer = setTimeout(() => {
    if (timers.get(message.msg_id) === timer) timers.delete(message.msg_id);
    apply();
  }, DELAY_MS);
  timers.set(message.msg_id, timer);
}

/** What the service has taken back must not come after all. */
export function forgetDelayedMessages(messageIds: readonly number[]): void {
  for (const id of messageIds) {
    clearTimeout(timers.get(id));
    timers.delete(id);
  }
}
