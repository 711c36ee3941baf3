import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { AgentEventType, AgentNotifyType } from '#contract/records/agent-event.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { MessageType } from '#contract/records/message.ts';
import { handleAgentEvent } from '#pages/chat/dispatcher.ts';
import { addToDraft, draftFiles, draftText, trialDraft } from '#pages/chat/drafts/drafts.ts';
import { executors } from '#pages/chat/executors.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { fetchInNode } from '#testing/fetch-in-node.ts';
import type { ScriptedShell } from '#testing/scripted-shell.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { sendToBuilderChat } from './send-to-builder-chat.ts';

let service: Service;
let shell: ScriptedShell;
let draft = '';
let builder = 1000;
const notes = { uuid: 'notes', fileName: 'notes.md', ossPath: 'notes.md' };
const send = () =>
  sendToBuilderChat('preview', draft, { expert_ids: [1], expert_usage_mode: ExpertUsageMode.DraftUsing });
const shown = () => appStore.getState().expert.previewMessages.map(({ msg_content: text }) => text);

beforeEach(async () => {
  ({ service, shell } = await openSessionPage());
  shell.answer(storageBridge, { setUser: () => ({ success: true }) });
  appStore.dispatch(userActions.login({ userID: '1', realUserID: '2' }));
  builder += 1;
  appStore.dispatch(expertActions.setDraftChatId(builder));
  draft = trialDraft(builder);
  addToDraft(draft, { text: 'Plan a trip', files: [notes] });
});
afterEach(() => service.close());

test('a refused message is gone from the chat, and text and files are back in the box', async () => {
  const notice = vi.spyOn(toast, 'error').mockImplementation(() => {});
  service.plan({ path: 'send_msg', trouble: { status_code: 7, status_msg: 'Too many messages' } });
  const sending = send();
  expect([shown(), draftText(draft), draftFiles(draft)]).toEqual([['Plan a trip'], '', []]);
  await sending;
  expect(notice.mock.calls).toEqual([['Too many messages']]);
  expect([shown(), draftText(draft)]).toEqual([[], 'Plan a trip']);
  expect(draftFiles(draft)).toMatchObject([notes]);
});

test('whoever goes on to another expert while a message is on its way finds nothing of it there', async () => {
  const sending = send();
  appStore.dispatch(expertActions.clearPreviewState());
  appStore.dispatch(expertActions.setDraftChatId(builder + 500));
  await sending;
  expect([draftText(draft), shown(), appStore.getState().expert.previewChatId]).toEqual(['', [], null]);
});

test('the first message begins the trial: it stands there once, and nothing that came before the answer is lost', async () => {
  const ran: string[] = [];
  executors.executeBashTool = async (chatId, { tool_call_id: id }) => void ran.push(`${chatId} ${id}`);
  let trial = 0;
  shell.answer(proxyBridge, {
    proxyFetch: async (_caller, options) => {
      const answer = await fetchInNode(options);
      if (!options.url.includes('send_msg')) return answer;
      ({ chat_id: trial } = JSON.parse(String(answer.data)) as { chat_id: number });
      service.cloud.feed.message(trial, { msg_type: MessageType.Agent, msg_content: 'Tides first' });
      const tool_call = { tool_call_id: 'ls', tool_call_name: 'bash' };
      const agent_notify_data = { type: AgentNotifyType.DesktopExection, tool_call };
      await handleAgentEvent({ type: AgentEventType.AgentNotify, chat_id: trial, agent_notify_data });
      return answer;
    },
  });
  service.plan({ path: 'get_chat_detail', trouble: 503 });
  await send();
  expect(ran).toEqual([`${trial} ls`]);
  await vi.waitFor(() => expect(shown().slice(0, 2)).toEqual(['Plan a trip', 'Tides first']));
  delete executors.executeBashTool;
});
