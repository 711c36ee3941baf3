import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { expertApi } from '#pages/core/api/experts.ts';
import { toast } from '#pages/core/toast.ts';
import type { SecretRequest } from '../access-requests.ts';
import { saveChatBackendConfig } from '../save-chat-backend-config.ts';

/** Saves secrets where they were asked for. Answers whether they are saved; if not, the user has been told why. */
export async function saveSecrets(request: SecretRequest, values: Readonly<Record<string, string>>): Promise<boolean> {
  if (request.chatId !== undefined) return saveChatBackendConfig(request.chatId, { sensitive_param: values });
  try {
    const answer = await expertApi.upsertExpertInstance({
      expert_id: request.expertId,
      data: { environments: values },
    });
    if (isAccepted(answer)) return true;
    toast.error(answer.base_resp?.status_msg || t('failed_to_update_chat_backend_config'));
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to save the variables of an expert:', (error as Error).message);
  }
  return false;
}
