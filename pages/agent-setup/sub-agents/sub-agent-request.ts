import type { SubAgent } from '#contract/records/sub-agent.ts';

export const SubAgentModalType = { Create: 'create', Edit: 'edit', Manage: 'manage', Delete: 'delete' } as const;
export type SubAgentModalType = (typeof SubAgentModalType)[keyof typeof SubAgentModalType];

export const SubAgentModalSource = { ExpertDraft: 'expert_draft', Home: 'home' } as const;
export type SubAgentModalSource = (typeof SubAgentModalSource)[keyof typeof SubAgentModalSource];

export interface SubAgentRequest {
  type: SubAgentModalType;
  subAgent?: SubAgent;
  from?: SubAgentModalSource;
}
