import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { switchWorkspace } from './switch-workspace.ts';

/** Switches at once, or after the user has agreed that running tasks are interrupted, in whichever tab they run. */
export function askToSwitchWorkspace(workspaceId: number): void {
  const tasks = Object.values(appStore.getState().history.chatHistoryMap);
  if (!tasks.some(({ chat_status: status }) => status === ChatStatus.Generating)) {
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
