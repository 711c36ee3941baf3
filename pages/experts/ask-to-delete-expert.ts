import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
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
  if (!(await done(appStore.dispatch(deleteExpert({ expert_id })).unwrap(), 'delete_expert_failed'))) return false;
  toast.success(t('delete_expert_success'));
  return true;
}
