import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { isTaskRunning } from '../is-task-running.ts';
import { switchWorkspace } from './switch-workspace.ts';

/** Switches at once, or after the user has agreed that running tasks are interrupted. */
export function askToSwitchWorkspace(workspaceId: number): void {
  if (!isTaskRunning()) {
    void switchWorkspace(workspaceId);
    return;
  }
  openDialog('confirm', {
    title: t('switch_account_modal_title'),
    text: t('switch_account_modal_desc'),
    button: t('switch_account_modal_btn'),
    isMild: true,
    act: async () => (await switchWorkspace(workspaceId)) === 'switched',
  });
}
