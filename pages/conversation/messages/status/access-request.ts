import type { ChatMessage } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import { IDLE_CHAT_STATUSES } from '#pages/core/chat-constants.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

/** What the agent asks the user for before it can go on, if the message is such a request. */
export function accessAskedFor(message: ChatMessage | undefined): 'secrets' | 'database' | undefined {
  const call = message && readCallOf(message);
  // The service spells it so.
  if (!call || call.result.no_need_austhorization === true) return undefined;
  if (call.type === ToolType.GetSecrets) return 'secrets';
  return call.group === 'database' ? 'database' : undefined;
}

/** The request that the open chat waits for. It stands in a card below the messages. */
export function useOpenAccessRequest(): ChatMessage | undefined {
  return useAppSelector(({ history, expert }) => {
    // The chat in which an expert is built has a place of its own.
    const isBuilder = expert.draftChatId !== null && expert.draftChatId === history.currentChatId;
    const status = isBuilder ? expert.draftChatStatus : history.chatHistoryMap[history.currentChatId ?? 0]?.chat_status;
    const newest = (isBuilder ? expert.draftMessages : history.chatMessageHistory).at(-1);
    return status && IDLE_CHAT_STATUSES.includes(status) && accessAskedFor(newest) ? newest : undefined;
  });
}
