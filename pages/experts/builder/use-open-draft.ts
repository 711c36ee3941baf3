import { useCallback, useEffect } from 'react';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { usePageCovered } from '#pages/core/covered-page.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions, fetchDraftExpert, fetchDraftMessages } from '#pages/core/store/slices/expert-slice.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { selectIsBuilding } from './draft-state.ts';
import { keepEdits, restoreEdits } from './kept-edits.ts';
import { saveDraft } from './save-draft.ts';

/** Between two messages the agent may still be at work on the draft. */
const AFTER_MESSAGE_MS = 500;

/** The draft and its chat are in the store, and the chat is the open one of the page, for as long as the builder is there. */
export function useOpenDraft(chat_id: number, expertId: number | undefined) {
  const dispatch = useAppDispatch();

  useEffect(() => {
    dispatch(historyActions.setCurrentChatId(chat_id));
    dispatch(expertActions.setDraftChatId(chat_id));
    restoreEdits(chat_id);
    const keep = () => keepEdits(chat_id);
    addEventListener('pagehide', keep);
    return () => {
      removeEventListener('pagehide', keep);
      keep();
      // However the page is left: what the user has typed goes along.
      if (Object.keys(appStore.getState().expert.draftEdits).length > 0) void saveDraft();
      dispatch(expertActions.clearDraftState());
      dispatch(expertActions.clearPreviewState());
      dispatch(leaveTask());
      // It is no task: the sidebar must not find it among those that the page knows.
      dispatch(historyActions.removeChatHistory({ chatId: chat_id }));
    };
  }, [dispatch, chat_id]);

  useEffect(() => {
    const expertIds = expertId ? [expertId] : [];
    dispatch(expertActions.setChatExpertState({ expertIds, usageMode: ExpertUsageMode.Editing }));
  }, [dispatch, expertId]);

  const hasDraft = useAppSelector(({ expert }) => expert.draftExpert !== null);
  const hasTalk = useAppSelector(({ expert }) => expert.draftChat !== null);
  const draft = useLoaded(() => appStore.dispatch(fetchDraftExpert({ chat_id })).unwrap(), [chat_id]);
  const talk = useLoaded(() => appStore.dispatch(fetchDraftMessages({ chat_id })).unwrap(), [chat_id]);
  const refresh = useCallback(() => void dispatch(fetchDraftExpert({ chat_id })), [dispatch, chat_id]);
  useRefreshes(refresh);
  return { draft: partOf(draft, hasDraft), talk: partOf(talk, hasTalk), refresh };
}

/** What the builder shows, or why it doesn't yet. */
export interface LoadedPart {
  readonly state: 'loading' | 'failed' | 'ready';
  readonly reload: () => void;
}

/** What did not load at first may have come with the network. */
const partOf = ({ state, reload }: LoadedPart, isThere: boolean): LoadedPart => ({
  state: isThere ? 'ready' : state === 'failed' ? state : 'loading',
  reload,
});

/** The agent writes into the draft as it goes, and so may another tab. */
function useRefreshes(refresh: () => void): void {
  const isBuilding = useAppSelector(selectIsBuilding);
  const isCovered = usePageCovered();
  const newestId = useAppSelector(({ expert }) => {
    const streamed = Math.max(...Object.keys(expert.draftStreamMessages).map(Number));
    return Math.max(streamed, expert.draftMessages.at(-1)?.msg_id ?? 0);
  });
  useEffect(() => {
    const timer = newestId ? setTimeout(refresh, isBuilding ? AFTER_MESSAGE_MS : 0) : undefined;
    return () => clearTimeout(timer);
  }, [newestId, isBuilding, refresh]);
  // When the page comes to the front again.
  useEffect(() => (isCovered ? refresh : undefined), [isCovered, refresh]);
}
