import { useState } from 'react';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { subAgentApi } from '#pages/core/api/sub-agents.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { fetchSubAgentList } from '#pages/core/store/slices/sub-agent-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { currentWorkspaceId, subAgentPage } from './sub-agent-page.ts';

/** A sub-agent that the service makes from a sentence. The sentence stays until there is one. */
export function useMagicCreate() {
  const dispatch = useAppDispatch();
  const [sentence, setSentence] = useState('');
  const [isCreating, setIsCreating] = useState(false);

  /** Answers whether the sub-agent is there; the user is told. */
  const create = async (): Promise<boolean> => {
    if (!sentence.trim() || isCreating) return false;
    const workspaceId = currentWorkspaceId();
    setIsCreating(true);
    const asked = subAgentApi.generateSubAgent({ query: sentence, workspace_id: workspaceId });
    const isCreated = Boolean(await done(asked, 'magic_create_failed'));
    setIsCreating(false);
    if (!isCreated) return false;
    toast.success(t('magic_create_success'));
    setSentence('');
    if (currentWorkspaceId() === workspaceId)
      void dispatch(fetchSubAgentList(subAgentPage(SubAgentType.Custom, workspaceId)));
    return true;
  };
  return { sentence, setSentence, isCreating, create };
}
export type MagicCreate = ReturnType<typeof useMagicCreate>;
