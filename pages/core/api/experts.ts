import type { ExpertSortType, ExpertType, ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert, ExpertElementStatus, ExpertInstanceData } from '#contract/records/expert.ts';
import { agentOperation } from './agent-operation.ts';

type OneExpert = { expert_id: number };
type OneDraft = { chat_id: number };

/** `status_code` when an equal expert is there already. */
export const EXPERT_EXISTS = 1400010441;

export interface ExpertListRequest {
  /** For the first page only; further ones are named by `next_token`. */
  page?: number;
  page_size?: number;
  publish_statuses?: ExpertVisibility[];
  types?: ExpertType[];
  sort_type?: ExpertSortType;
  next_token?: string;
}
export interface ExpertListPage {
  expert_items: Expert[];
  next_token: string;
  has_more: boolean;
}

export const expertApi = {
  getExpert: agentOperation<
    { id: number; check_element_status: boolean },
    { expert_item: Expert } & ExpertElementStatus
  >('expert/get'),
  listExperts: agentOperation<ExpertListRequest, ExpertListPage>('expert/list'),
  listExpertsForHomepage: agentOperation<ExpertListRequest, ExpertListPage>('expert/list_for_homepage'),
  listPinnedExperts: agentOperation<void, { expert_items: Expert[] }>('expert/list_pinned'),
  pinExpert: agentOperation<OneExpert & { is_pinned: boolean }>('expert/pin'),
  copyExpert: agentOperation<OneExpert, { expert_item: Expert }>('expert/copy'),
  deleteExpert: agentOperation<OneExpert>('expert/delete'),
  /** Asks about an expert, or about the draft in a chat. */
  checkExpertDuplicate: agentOperation<Partial<OneExpert & OneDraft>, { has_duplicate: boolean }>(
    'expert/check_duplicate',
  ),
  newExpertCreation: agentOperation<{ expert_id?: number }, { draft_chat_id: number }>('chat/new_expert_creation'),
  getExpertDraft: agentOperation<OneDraft, { expert: Expert; data: ExpertInstanceData }>('expert/get_draft'),
  updateExpertDraft: agentOperation<OneDraft & { expert: Partial<Expert>; data?: ExpertInstanceData }>(
    'expert/update_draft',
  ),
  createExpertByDraft: agentOperation<OneDraft & { status: ExpertVisibility }, { expert: Expert }>(
    'expert/create_by_draft',
  ),
  upsertExpertInstance: agentOperation<OneExpert & { data: ExpertInstanceData }>('expert/upsert_instance'),
};
