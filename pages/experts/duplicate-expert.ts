import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { copyExpert } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Makes an expert of the user's own from any other. */
export async function duplicateExpert(expert_id: number): Promise<void> {
  if (!isLoggedIn()) return openDialog('signIn');
  try {
    const answer = await appStore.dispatch(copyExpert({ expert_id })).unwrap();
    if (isAccepted(answer)) toast.success(t('duplicate_agent_success'));
    else toast.error(answer.base_resp?.status_msg || t('duplicate_agent_failed'));
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to duplicate expert:', error);
  }
  return undefined;
}
