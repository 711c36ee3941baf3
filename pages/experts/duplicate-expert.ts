import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { copyExpert } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Makes an expert of the user's own from any other. */
export async function duplicateExpert(expert_id: number): Promise<void> {
  if (!isLoggedIn()) return openDialog('signIn');
  if (await done(appStore.dispatch(copyExpert({ expert_id })).unwrap(), 'duplicate_agent_failed'))
    toast.success(t('duplicate_agent_success'));
  return undefined;
}
