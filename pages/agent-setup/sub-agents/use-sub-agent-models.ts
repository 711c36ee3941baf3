import { useEffect } from 'react';
import { AgentRole, type ModelOption } from '#contract/records/chat.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { AUTO_MODEL, fetchAvailableModels } from '#pages/core/store/slices/models-slice.ts';

/** The models that a sub-agent can work with. The one that it has is there also when the list is not. */
export function useSubAgentModels(edited: Partial<SubAgent> | undefined): readonly ModelOption[] {
  const offered = useAppSelector(({ models }) => models.modelsMap[AgentRole.SubAgent]);
  const dispatch = useAppDispatch();
  const hasNone = offered.length === 0;

  useEffect(() => {
    if (hasNone) void dispatch(fetchAvailableModels({ agent_scene: { agent_role: AgentRole.SubAgent } }));
  }, [dispatch, hasNone]);

  const own = edited && (edited.model_option ?? AUTO_MODEL);
  return !own || offered.some(({ model_type: type }) => type === own.model_type) ? offered : [own, ...offered];
}
