import type { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { BuiltInToolGroup, SubAgent } from '#contract/records/sub-agent.ts';
import { agentOperation } from './agent-operation.ts';

type OneSubAgent = { sub_agent_id: number };

export interface SubAgentListRequest {
  type?: SubAgentType;
  include_system_prompt?: boolean;
  workspace_id?: number;
  next_page_index_id?: string;
}
export type SubAgentCreateRequest = Omit<SubAgent, 'id' | 'force_turn_on'> & { workspace_id?: number };
export type SubAgentUpdateRequest = Partial<SubAgentCreateRequest> & OneSubAgent;

export const subAgentApi = {
  listSubAgents: agentOperation<SubAgentListRequest, { sub_agents: SubAgent[]; next_page_index_id: string }>(
    'subagent/list',
  ),
  getSubAgent: agentOperation<OneSubAgent, { sub_agent: SubAgent }>('subagent/get'),
  createSubAgent: agentOperation<SubAgentCreateRequest, OneSubAgent>('subagent/create'),
  updateSubAgent: agentOperation<SubAgentUpdateRequest>('subagent/update'),
  deleteSubAgent: agentOperation<OneSubAgent>('subagent/delete'),
  /** Drafts a sub-agent from the user's description. */
  generateSubAgent: agentOperation<{ query: string; workspace_id?: number }, { sub_agent: SubAgent }>(
    'subagent/generate',
  ),
  listBuildinToolGroup: agentOperation<object, { tool_groups: BuiltInToolGroup[] }>('subagent/list_buildin_tool_group'),
};
