import { useEffect } from 'react';
import { StorageType } from '#contract/records/chat.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** A task has its files either in a folder or only as what it has brought: the panel has the one tab or the other. */
export function useFilesMode(): void {
  const dispatch = useAppDispatch();
  const hasFolder = useAppSelector(worksInFolder);
  const tabs = useAppSelector(({ studio }) => studio.studioTabs);
  const selected = useAppSelector(({ studio }) => studio.studioSelectedKey);
  useEffect(() => {
    if (hasFolder === undefined) return;
    const [wanted, other] = hasFolder ? [StudioTab.files, StudioTab.workspace] : [StudioTab.workspace, StudioTab.files];
    if (tabs.includes(wanted) && !tabs.includes(other)) return;
    dispatch(studioActions.setStudioTabs([...tabs.filter((tab) => tab !== other && tab !== wanted), wanted]));
    if (selected === other) dispatch(studioActions.setStudioSelectedKey(wanted));
  }, [dispatch, hasFolder, tabs, selected]);
}

/** Nobody knows without a task. */
function worksInFolder({ history, editMode }: AppState): boolean | undefined {
  if (!history.currentChatId) return undefined;
  if (editMode.webEditModeOpen) return false;
  const chat = history.chatHistoryMap[history.currentChatId];
  const isEmptySession = Boolean(chat?.parent_chat_id) && !chat?.brief_messages;
  return chat?.storage_type === StorageType.Nas || !chat?.chat_status || isEmptySession;
}
