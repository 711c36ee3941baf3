import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { AgentEventType } from '#contract/records/agent-event.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { handleAgentEvent } from '#pages/chat/dispatcher.ts';
import { initChatMessageHistory } from '#pages/chat/history/open-chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { fetchInNode } from '#testing/fetch-in-node.ts';
import type { ScriptedShell } from '#testing/scripted-shell.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { continueRun } from './continue-run.ts';

let service: Service;
let shell: ScriptedShell;

beforeEach(async () => {
  ({ service, shell } = await openSessionPage());
  vi.spyOn(toast, 'success').mockImplementation(() => {});
});
afterEach(() => service.close());

test('a run that has failed again before the answer to "Retry" came has failed', async () => {
  const question = { msg_type: MessageType.User, msg_content: 'Fail' };
  const { chat_id } = service.addChat({ chat_status: ChatStatus.Error }, [question]);
  await appStore.dispatch(initChatMessageHistory({ chat_id, needSelected: true }));
  shell.answer(proxyBridge, {
    proxyFetch: async (_caller, options) => {
      const answer = await fetchInNode(options);
      if (!options.url.includes('continue_run_agent')) return answer;
      for (const status of [ChatStatus.Generating, ChatStatus.Error]) {
        const status_info = { status, status_end_timestamp: Date.now() };
        await handleAgentEvent({ type: AgentEventType.AgentStatus, chat_id, status_info });
      }
      return answer;
    },
  });
  await continueRun(chat_id, 'en');
  expect(appStore.getState().history.chatHistoryMap[chat_id]?.chat_status).toBe(ChatStatus.Error);
});
