import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { PERSONAL_WORKSPACE_ID, useWorkspace } from '#pages/core/workspace-roles.ts';
import { SwitchDialog } from './SwitchDialog.tsx';

/** The user cannot go on in a team that has removed them: every way out of the dialog leads to the own workspace. */
export default function RemovedFromTeamDialog({ isOpen, close }: DialogProps<'removedFromTeam'>) {
  const { currentWorkspace } = useWorkspace();
  return (
    <SwitchDialog
      isOpen={isOpen}
      title={t('removed_from_team_modal_title')}
      text={t('removed_from_team_modal_notice', currentWorkspace?.workspace_name ?? '')}
      button={t('removed_from_team_modal_goto_btn')}
      workspaceId={PERSONAL_WORKSPACE_ID}
      onSwitched={close}
    />
  );
}
