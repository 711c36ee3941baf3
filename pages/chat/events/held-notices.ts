import type { AgentEvent } from '#contract/records/agent-event.ts';

let held: AgentEvent[] = [];

/**
 * The agent can call a tool before the answer to the first message of a chat is here, and with it the chat's id. Such
 * events wait for the answer: no reload brings them back.
 */
export const holdNotice = (event: AgentEvent) => void held.push(event);

export function takeHeldNotices(): AgentEvent[] {
  const notices = held;
  held = [];
  return notices;
}
