import type { Expert, ExpertElementStatus, ExpertMcpConfig } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { expertApi } from '#pages/core/api/experts.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { toast } from '#pages/core/toast.ts';

/** An expert with what is set up of it, or why the service gives none. */
export type ExpertAnswer =
  | ({ readonly expert: Expert; readonly refusal?: undefined } & ExpertElementStatus)
  | { readonly expert?: undefined; readonly refusal: string };

/** Asks for one expert. Asked again, it rather keeps what it knows than to answer with a failure. */
export function expertLoader(id: number, check_element_status: boolean) {
  let known: ExpertAnswer | undefined;
  return async (quietly: RequestOptions): Promise<ExpertAnswer> => {
    if (!id) return { refusal: t('expert_not_found') };
    try {
      const { expert_item: expert, ...answer } = await expertApi.getExpert({ id, check_element_status }, quietly);
      if (isAccepted(answer) && expert) return (known = { ...answer, expert });
      const refusal = answer.base_resp?.status_msg || t('expert_not_found');
      if (!known) return { refusal };
      toast.error(refusal);
    } catch (error) {
      if (!known) throw error;
      console.error('Failed to fetch expert:', error);
    }
    return known;
  };
}

/** Those of the sub-agents are among the complete set. */
export const connectorsOf = (expert: Expert): readonly ExpertMcpConfig[] =>
  expert.mcp_custom_configs_complete_set ?? expert.mcp_custom_configs ?? [];
