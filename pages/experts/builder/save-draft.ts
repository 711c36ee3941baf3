import { t } from '#pages/base/translate.ts';
import { accepted } from '#pages/core/api/agent-operation.ts';
import { expertApi } from '#pages/core/api/experts.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { inTurn } from '#pages/core/store/draft-turns.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { type ExpertFormData, toDraft, toFormData } from './draft-form.ts';
import { selectHasUnsaved, selectUnsaved } from './draft-state.ts';
import { keepEdits } from './kept-edits.ts';

/**
 * Hands the service what it doesn't have yet of the open draft, and answers whether it has everything. The user hears of
 * the first failure of a series, and of each one that something else waits for.
 */
export async function saveDraft({ isAwaited = false } = {}): Promise<boolean> {
  const state = appStore.getState();
  const { draftChatId: chatId, draftExpert, isDraftUnsaved } = state.expert;
  if (!chatId || !draftExpert || !selectHasUnsaved(state)) return true;
  const changes = selectUnsaved(state);
  try {
    await inTurn(chatId, () => saveChanges(chatId, changes));
    return true;
  } catch (error) {
    // Not the request: it holds secrets.
    console.error('Failed to save a draft:', error instanceof Error ? error.message : '');
    if (isAwaited || !isDraftUnsaved) toast.error(t('expert_draft_not_saved'));
    if (appStore.getState().expert.draftChatId === chatId) {
      appStore.dispatch(expertActions.setIsDraftUnsaved(true));
      keepEdits(chatId);
    }
    return false;
  }
}

/**
 * The request takes the whole draft. The agent, and other tabs, may have changed it: what was changed here goes over
 * what is there now.
 */
async function saveChanges(chat_id: number, changes: Partial<ExpertFormData>): Promise<void> {
  const { expert = { id: 0 }, data = {} } = accepted(await expertApi.getExpertDraft({ chat_id }, QUIETLY));
  const draft = toDraft({ ...toFormData(expert, data), ...changes });
  accepted(await expertApi.updateExpertDraft({ chat_id, ...draft }, QUIETLY));
  const saved = { chat_id, expert: { ...expert, ...draft.expert }, data: draft.data, edits: changes };
  appStore.dispatch(expertActions.keepSavedDraft(saved));
  keepEdits(chat_id);
}
