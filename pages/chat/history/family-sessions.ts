import dayjs from 'dayjs';
import { type FamilySession, ChatStatus } from '#contract/records/chat.ts';
import { done } from '#pages/core/api/done.ts';
import { t } from '#pages/base/translate.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { selectOpenRoot } from '../tasks/task-families.ts';
import { historyActions } from './history-slice.ts';

/** The last three are for the runs of a scheduled task: of these only the open one is shown. */
export const FamilySessionAction = {
  Select: 'select',
  Create: 'create',
  Remove: 'remove',
  CronJobSelect: 'cron_job_select',
  CronJobRemove: 'cron_job_remove',
  CronJobCreate: 'cron_job_create',
} as const;
export type FamilySessionAction = (typeof FamilySessionAction)[keyof typeof FamilySessionAction];

export interface FamilyChange {
  readonly newFamilyChats: FamilySession[];
  /** The session that the caller opens now. */
  readonly needSelectChatId?: number;
}

/**
 * Selects, adds or removes a session of a family. The page shows it once the service has it. Nothing changes when that
 * fails, which the user has been told.
 */
export async function applyFamilySessionAction(request: {
  parent_chat_id: number;
  session_chat_id: number;
  action_type: FamilySessionAction;
}): Promise<FamilyChange | undefined> {
  const { parent_chat_id: parentId } = request;
  const { newFamilyChats: family_chats } = changeNow(request);
  const saving = chatApi.saveFamily({ family_chats, parent_chat_id: parentId });
  if (!(await done(saving, 'update_family_chat_state_failed'))) return undefined;
  // Meanwhile a session may have got another title, and the user may have left the task.
  const change = changeNow(request);
  appStore.dispatch(historyActions.updateFamilyChat({ chat_id: parentId, family_chats: change.newFamilyChats }));
  if (selectOpenRoot(appStore.getState()) === parentId) {
    appStore.dispatch(historyActions.setCurrentChatTabList(change.newFamilyChats));
  }
  return change;
}

function changeNow(request: Parameters<typeof applyFamilySessionAction>[0]): FamilyChange {
  const { parent_chat_id: parentId, session_chat_id: sessionId, action_type: action } = request;
  const { chatHistoryMap } = appStore.getState().history;
  const session = chatHistoryMap[sessionId];
  const family = chatHistoryMap[parentId]?.family_chats ?? session?.family_chats ?? [];
  return changeFamily(family, action, { parentId, sessionId, title: session?.chat_title });
}

/** Gives this run of a scheduled task the only tab. The service keeps that for the next time; nobody waits for it. */
export function showOnlyRun(family: readonly FamilySession[], taskId: number, runId: number): FamilySession[] {
  const family_chats = family.map((run) => {
    const isShown = run.chat_id === runId;
    return { ...run, selected: isShown, shown: isShown };
  });
  chatApi.saveFamily({ family_chats, parent_chat_id: taskId }, { showToast: false }).catch(() => {});
  return family_chats;
}

interface Place {
  readonly parentId: number;
  readonly sessionId: number;
  readonly title: string | undefined;
}

function changeFamily(
  family: FamilySession[],
  action: FamilySessionAction,
  { parentId, sessionId, title }: Place,
): FamilyChange {
  const isSession = ({ chat_id: id }: FamilySession) => id === sessionId;
  const isSelected = family.some((entry) => isSession(entry) && entry.selected);
  const unselected = family.map((entry) => ({ ...entry, selected: false }));
  const hidden = unselected.map((entry) => ({ ...entry, shown: false }));
  const select = (entries: FamilySession[]) =>
    entries.map((entry) => (isSession(entry) ? { ...entry, selected: true, shown: true } : entry));
  const add = (entries: FamilySession[], chat_title: string): FamilyChange => {
    const state = { chat_status: ChatStatus.Generating, create_timestamp: Date.now(), selected: true, shown: true };
    return { newFamilyChats: [...entries, { chat_id: sessionId, chat_title, ...state }], needSelectChatId: sessionId };
  };

  switch (action) {
    case FamilySessionAction.Select: {
      const renamed = unselected.map((entry) => (isSession(entry) && title ? { ...entry, chat_title: title } : entry));
      return { newFamilyChats: select(renamed), needSelectChatId: sessionId };
    }
    case FamilySessionAction.Create:
      return add(unselected, t('new_session_default_title'));
    case FamilySessionAction.Remove: {
      const newFamilyChats = family.map((entry) => {
        if (isSession(entry)) return { ...entry, selected: false, shown: false };
        return isSelected ? { ...entry, selected: entry.chat_id === parentId } : entry;
      });
      return { newFamilyChats, needSelectChatId: isSelected ? parentId : undefined };
    }
    case FamilySessionAction.CronJobSelect:
      return { newFamilyChats: select(hidden), needSelectChatId: sessionId };
    case FamilySessionAction.CronJobCreate:
      return add(hidden, dayjs().format('YYYY-MM-DD HH:mm'));
    case FamilySessionAction.CronJobRemove: {
      const newFamilyChats = family.filter((entry) => !isSession(entry));
      const [newest] = newFamilyChats.toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));
      return { newFamilyChats, needSelectChatId: isSelected ? (newest?.chat_id ?? parentId) : undefined };
    }
  }
}
