import type { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgentListRequest } from '#pages/core/api/sub-agents.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { selectCurrentWorkspace } from '#pages/core/store/current-workspace.ts';

export const currentWorkspaceId = () => selectCurrentWorkspace(appStore.getState())?.workspace_id;

/** Asks for a page of the list; the first one replaces what is listed. */
export const subAgentPage = (type: SubAgentType, next?: string): SubAgentListRequest => ({
  type,
  workspace_id: currentWorkspaceId(),
  next_page_index_id: next,
  include_system_prompt: true,
});
