import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { deleteExpert } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Deletes one of the user's experts after they have read which one it is. */
export function askToDeleteExpert({ id, name = '' }: Expert): void {
  openDialog('confirm', {
    title: `${t('delete_expert_title')}: ${name}`,
    text: t('delete_expert_confirm'),
    button: t('confirm_delete'),
    act: () => deleteNow(id),
  });
}

async function deleteNow(expert_id: number): Promise<boolean> {
  try {
    const answer = await appStore.dispatch(deleteExpert({ expert_id })).unwrap();
    if (isAccepted(answer)) {
      toast.success(t('delete_expert_success'));
      return true;
    }
    toast.error(answer.base_resp?.status_msg || t('delete_expert_failed'));
  } catch (error) {
    // The API client has told the user.
    console.error('Error deleting expert:', error);
  }
  return false;
}
