import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { ExpertVisibility } from '#contract/records/expert-codes.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { EXPERT_EXISTS, expertApi } from '#pages/core/api/experts.ts';
import { buildExpertUrl } from '#pages/core/page-paths.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { ExpertTab } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { selectIsBuilding } from '../draft-state.ts';
import { saveDraft } from '../save-draft.ts';

/** Makes the draft the expert that others use. */
export function usePublishing(chatId: number) {
  const navigate = useNavigate();
  const [isPublishing, setIsPublishing] = useState(false);

  const publish = async (status: ExpertVisibility) => {
    // What the agent still adds would be missing to those who use the expert.
    if (selectIsBuilding(appStore.getState())) {
      toast.info(t('expert_is_being_built'));
      return;
    }
    setIsPublishing(true);
    try {
      // What is published is what the service has.
      if (!(await saveDraft({ isAwaited: true }))) return;
      const refusal = await publishDraft(chatId, status);
      if (refusal) {
        toast.error(refusal);
        return;
      }
      toast.success(t('create_expert_success'));
      const isStillHere = appStore.getState().expert.draftChatId === chatId;
      if (isStillHere) void navigate(buildExpertUrl('/experts', { tab: ExpertTab.MyExperts }));
    } finally {
      setIsPublishing(false);
    }
  };
  return { isPublishing, publish };
}

/** Answers why not, if it couldn't. */
async function publishDraft(chat_id: number, status: ExpertVisibility): Promise<string | undefined> {
  try {
    const answer = await expertApi.createExpertByDraft({ chat_id, status }, { showToast: false });
    if (isAccepted(answer) && answer.expert) return undefined;
    const { status_code: code, status_msg: reason } = answer.base_resp ?? {};
    return code === EXPERT_EXISTS ? t('expert_already_exists_error') : reason || t('create_expert_failed');
  } catch (error) {
    console.error('Failed to create expert:', error);
    return t('create_expert_failed');
  }
}
