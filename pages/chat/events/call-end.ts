import type { AgentEvent } from '#contract/records/agent-event.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';

type Listener = (callId: string) => void;

const listeners = new Set<Listener>();

/** Hears when the agent no longer waits for a call: it has its result, or went on without one to a newer message. */
export function onCallEnd(listener: Listener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Tells of the call that a pushed event ends, if it ends one. */
export function noteCallEnd({ chat_message: message }: AgentEvent): void {
  const { tool_call_id: callId, tool_call_status: status } = message?.tool_call ?? {};
  if (!callId || (status !== ToolCallStatus.Finished && status !== ToolCallStatus.Failed)) return;
  for (const listener of listeners) listener(callId);
}
