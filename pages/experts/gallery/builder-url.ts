import type { Expert } from '#contract/records/expert.ts';
import { buildExpertUrl } from '#pages/core/page-paths.ts';

/** Where one of the user's experts is changed, in the chat that built it. */
export const builderUrl = ({ id, chat_id = 0 }: Expert): string =>
  buildExpertUrl('/expert/draft', { is_edit: 'true', expert_id: id, draft_chat_id: chat_id });
