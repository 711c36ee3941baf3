import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { historyActions } from '../history/history-slice.ts';
import { initChatMessageHistory } from '../history/open-chat.ts';
import { messageSelections } from '../sending/message-selections.ts';
import { deleteRun, deleteTask } from './delete-task.ts';

let service: Service;

beforeEach(async () => {
  ({ service } = await openSessionPage());
  vi.spyOn(toast, 'success').mockImplementation(() => {});
  vi.spyOn(toast, 'error').mockImplementation(() => {});
});
afterEach(() => service.close());

test("after an expert's open task was deleted, the next task does not go to that expert", async () => {
  const ofExpert = { expert_ids: [7], expert_usage_mode: ExpertUsageMode.Using };
  const { chat_id } = service.addChat({ chat_title: 'Taxes', ...ofExpert }, []);
  await appStore.dispatch(initChatMessageHistory({ chat_id, needSelected: true }));
  const receivers = () => messageSelections(appStore.getState(), undefined).expert_ids;
  expect(receivers()).toEqual([7]);

  service.plan({ path: 'delete_chat', trouble: { status_code: 7, status_msg: 'No' } });
  const navigate = vi.fn();
  expect(await deleteTask(chat_id, navigate)).toBe(false);
  expect(receivers()).toEqual([7]);

  expect(await deleteTask(chat_id, navigate)).toBe(true);
  expect(navigate).toHaveBeenCalledWith('/');
  expect(receivers()).toBeUndefined();
});

test('with its task an open session is gone, too; with another task it stays', async () => {
  const { chat_id: root } = service.addChat({ chat_title: 'Taxes' }, []);
  const { chat_id: session } = service.addChat({ parent_chat_id: root }, []);
  const { chat_id: other } = service.addChat({ chat_title: 'Tides' }, []);
  await appStore.dispatch(initChatMessageHistory({ chat_id: session, needSelected: true }));
  const navigate = vi.fn();
  await deleteTask(other, navigate);
  expect(navigate).not.toHaveBeenCalled();
  await deleteTask(root, navigate);
  expect(navigate).toHaveBeenCalledWith('/');
  expect(appStore.getState().history.currentChatId).toBeNull();
});

const runs: [what: string, isSaved: boolean, isLeft: boolean, shown: 'other run' | 'task' | undefined][] = [
  ['the newest of the others is shown', true, false, 'other run'],
  ['the task is shown when the service does not keep which is next', false, false, 'task'],
  ['who has left meanwhile is not led back', true, true, undefined],
];
test.each(runs)('when the open run is deleted, %s', async (_what, isSaved, isLeft, shown) => {
  const facts = { is_cron_chat: true, shown: false };
  const { chat_id: task } = service.addChat(facts, []);
  const { chat_id: other } = service.addChat({ ...facts, parent_chat_id: task }, []);
  const { chat_id: run } = service.addChat({ ...facts, parent_chat_id: task }, []);
  await appStore.dispatch(initChatMessageHistory({ chat_id: run, needSelected: true }));
  const { currentChatTabList } = appStore.getState().history;
  const family = currentChatTabList.map((entry) => ({ ...entry, selected: entry.chat_id === run }));
  appStore.dispatch(historyActions.updateFamilyChat({ chat_id: task, family_chats: family }));
  if (!isSaved) service.plan({ path: 'family_chat_state', trouble: { status_code: 7, status_msg: 'No' } });

  const navigate = vi.fn();
  const deletion = deleteRun(run, task, navigate);
  if (isLeft) appStore.dispatch(leaveTask());
  expect(await deletion).toBe(true);
  const ids = { 'other run': other, task };
  expect(navigate.mock.calls).toEqual(shown ? [[`/chat?id=${ids[shown]}`]] : []);
});
