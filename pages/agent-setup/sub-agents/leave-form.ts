import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';

export interface SubAgentCreateEditHandle {
  readonly hasUnsavedChanges: () => boolean;
}

/** Leaves the form of a sub-agent; first asks whoever would lose what they typed. */
export function leaveForm(form: SubAgentCreateEditHandle | null, leave: () => void): void {
  if (!form?.hasUnsavedChanges()) {
    leave();
    return;
  }
  openDialog('confirm', {
    title: t('sub_agent_discard_title'),
    text: t('sub_agent_discard_desc'),
    button: t('sub_agent_discard_btn'),
    act: () => {
      leave();
      return Promise.resolve(true);
    },
  });
}
