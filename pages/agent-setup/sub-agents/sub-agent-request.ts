import type { SubAgent } from '#contract/records/sub-agent.ts';

export const SubAgentModalType = { Create: 'create', Edit: 'edit', Manage: 'manage' } as const;
export type SubAgentModalType = (typeof SubAgentModalType)[keyof typeof SubAgentModalType];

export interface SubAgentRequest {
  type: SubAgentModalType;
  /** The one to edit. */
  subAgent?: SubAgent;
}
