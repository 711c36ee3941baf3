import { MemberAction, WorkspaceType } from '#contract/records/workspace-codes.ts';
import { t } from '#pages/base/translate.ts';
import { workspaceApi } from '#pages/core/api/workspaces.ts';
import { logoutUser } from '#pages/core/sign-in/logout-user.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { PERSONAL_WORKSPACE_ID } from '#pages/core/workspace-roles.ts';
import { switchWorkspace } from '../switch-workspace.ts';
import { sendToTeam } from './change-team.ts';

/** Leaves a team, which an owner hands over, and goes on alone. Answers whether the user has left. */
export async function leaveTeam(workspaceId: number, newOwnerId?: string): Promise<boolean> {
  const hasLeft = await sendToTeam(
    workspaceId,
    () =>
      workspaceApi.workspaceMemberAction({
        workspace_id: workspaceId,
        action: MemberAction.LEAVE,
        transfer_owner_to_user_id: newOwnerId,
      }),
    t('leave_successful_toast'),
  );
  if (!hasLeft) return false;
  const { workspaces } = appStore.getState().user;
  const personal = workspaces.find(({ workspace_type: type }) => type === WorkspaceType.PERSONAL);
  const goHome = () => switchWorkspace(personal?.workspace_id ?? PERSONAL_WORKSPACE_ID);
  const outcome = await goHome();
  if (outcome === 'refused') await logoutUser();
  if (outcome === 'unanswered') {
    openDialog('confirm', {
      title: t('leave_successful_toast'),
      text: t('switch_failed_toast'),
      button: t('removed_from_team_modal_goto_btn'),
      isMild: true,
      act: async () => (await goHome()) === 'switched',
    });
  }
  return true;
}
