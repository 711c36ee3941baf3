import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';

/** What a form tells the dialog around it. */
export interface FormHandle {
  readonly hasUnsavedChanges: () => boolean;
}

/** Leaves a form; first asks whoever would lose what they typed. */
export function leaveForm(hasUnsavedChanges: boolean, leave: () => void): void {
  if (!hasUnsavedChanges) {
    leave();
    return;
  }
  openDialog('confirm', {
    title: t('discard_changes_title'),
    text: t('discard_changes_desc'),
    button: t('discard_changes_btn'),
    act: () => {
      leave();
      return Promise.resolve(true);
    },
  });
}
