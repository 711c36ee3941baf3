import { done } from '#pages/core/api/done.ts';
import { expertApi } from '#pages/core/api/experts.ts';
import type { SecretRequest } from '../access-requests.ts';
import { saveChatBackendConfig } from '../save-chat-backend-config.ts';

/** Saves secrets where they were asked for. Answers whether they are saved; if not, the user has been told why. */
export async function saveSecrets(request: SecretRequest, values: Readonly<Record<string, string>>): Promise<boolean> {
  if (request.chatId !== undefined) return saveChatBackendConfig(request.chatId, { sensitive_param: values });
  const asked = expertApi.upsertExpertInstance({ expert_id: request.expertId, data: { environments: values } });
  return Boolean(await done(asked, 'failed_to_update_chat_backend_config'));
}
