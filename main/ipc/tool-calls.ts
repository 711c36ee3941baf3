import { toolCallBridge } from '#contract/bridge/tool-calls.ts';
import { beginCall, claimChat, isOwnChat, takeUpCall } from '#main/modules/tool-calls/known-calls.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupToolCallIPC() {
  const handlers = {
    takeUp: (_caller: unknown, chatId: number, callId: string) => {
      mustBe('number', { chatId });
      mustBe('text', { callId });
      return takeUpCall(chatId, callId);
    },
    begin: (_caller: unknown, callId: string) => {
      mustBe('text', { callId });
      beginCall(callId);
      return { success: true } as const;
    },
    claimChat: (_caller: unknown, chatId: number) => {
      mustBe('number', { chatId });
      claimChat(chatId);
      return { success: true } as const;
    },
    isOwnChat: (_caller: unknown, chatId: number) => isOwnChat(chatId),
  };
  // A page could take a failure record for an answer.
  handle(toolCallBridge, handlers, 'reject');
}
