import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type FamilySession, ChatStatus } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { applyFamilySessionAction, FamilySessionAction } from './family-sessions.ts';
import { historyActions } from './history-slice.ts';

let service: Service;
let parent: number;

/** A parent with two sessions, of which the older one is open. A third has just been made at the service. */
beforeEach(async () => {
  ({ service } = await openSessionPage());
  parent = service.addChat({ chat_title: 'Parent' }).chat_id;
  const sessions = [1, 2, 3].map(() => service.addChat({ parent_chat_id: parent }).chat_id);
  const family_chats = [parent, ...sessions.slice(0, 2)].map((chat_id, place) => ({
    chat_id,
    chat_status: ChatStatus.Finished,
    chat_title: '',
    create_timestamp: place,
    shown: true,
    selected: place === 1,
  }));
  const chat = { chat_id: parent, chat_title: 'Parent' };
  appStore.dispatch(historyActions.addChatHistoryDetail({ chat, family_chats }));
  appStore.dispatch(historyActions.setCurrentChatId(parent));
  appStore.dispatch(historyActions.setCurrentChatTabList(family_chats));
});
afterEach(() => service.close());

const marks = (family: FamilySession[] = []) =>
  family.map(({ shown, selected }) => (selected ? 'selected' : shown ? 'shown' : 'hidden')).join(' ');
const apply = (action_type: FamilySessionAction, place: number) =>
  applyFamilySessionAction({ parent_chat_id: parent, session_chat_id: parent + place, action_type });

const cases: [action: FamilySessionAction, place: number, family: string, opened: number | undefined][] = [
  [FamilySessionAction.Select, 2, 'shown shown selected', 2],
  [FamilySessionAction.Create, 3, 'shown shown shown selected', 3],
  [FamilySessionAction.Remove, 1, 'selected hidden shown', 0],
  [FamilySessionAction.Remove, 2, 'shown selected hidden', undefined],
  [FamilySessionAction.CronJobSelect, 2, 'hidden hidden selected', 2],
  [FamilySessionAction.CronJobCreate, 3, 'hidden hidden hidden selected', 3],
  [FamilySessionAction.CronJobRemove, 1, 'shown shown', 2],
  [FamilySessionAction.CronJobRemove, 2, 'shown selected', undefined],
];
for (const [action, place, family, opened] of cases) {
  test(`${action} ${place}: ${family}`, async () => {
    const change = await apply(action, place);
    expect(marks(change?.newFamilyChats)).toBe(family);
    expect(change?.needSelectChatId).toBe(opened === undefined ? undefined : parent + opened);
    const { chatHistoryMap, currentChatTabList } = appStore.getState().history;
    expect([marks(chatHistoryMap[parent]?.family_chats), marks(currentChatTabList)]).toEqual([family, family]);
  });
}

test('what the service refuses is told, and the tabs stay as they are', async () => {
  const showError = vi.spyOn(toast, 'error').mockImplementation(() => {});
  service.plan({ path: 'family_chat_state', trouble: { status_code: 1, status_msg: 'Too many' } });
  expect(await apply(FamilySessionAction.Select, 2)).toBeUndefined();
  expect(showError).toHaveBeenCalledWith('Too many');
  expect(marks(appStore.getState().history.currentChatTabList)).toBe('shown selected shown');
});
