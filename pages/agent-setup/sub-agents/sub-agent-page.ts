import type { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgentListRequest } from '#pages/core/api/sub-agents.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { selectCurrentWorkspace } from '#pages/core/store/current-workspace.ts';

export const currentWorkspaceId = () => selectCurrentWorkspace(appStore.getState())?.workspace_id;

/** Asks for the first page of the list, which replaces what is listed. */
export const subAgentPage = (type: SubAgentType, workspace_id: number | undefined): SubAgentListRequest => ({
  type,
  workspace_id,
  include_system_prompt: true,
});
