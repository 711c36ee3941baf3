import { MemberAction } from '#contract/records/workspace-codes.ts';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { t } from '#pages/base/translate.ts';
import { workspaceApi } from '#pages/core/api/workspaces.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { changeTeam } from './change-team.ts';
import { personName } from './person-name.ts';

export function askToRemoveMember(workspaceId: number, member: WorkspaceMember): void {
  const request = { workspace_id: workspaceId, action: MemberAction.REMOVE, target_user_id: member.user_id };
  openDialog('confirm', {
    title: t('confirm_removal_modal_title', personName(member)),
    text: t('confirm_removal_modal_notice'),
    act: () => changeTeam(workspaceId, () => workspaceApi.workspaceMemberAction(request), t('member_removed_toast')),
  });
}

export function askToCancelInvitation(workspaceId: number, { user_email: email = '' }: WorkspaceMember): void {
  openDialog('confirm', {
    title: t('cancel_invite_modal_title'),
    text: `${email}: ${t('cancel_invite_modal_notice')}`,
    act: () => cancelInvitation(workspaceId, email),
  });
}

export const cancelInvitation = (workspaceId: number, email: string): Promise<boolean> =>
  changeTeam(
    workspaceId,
    () => workspaceApi.cancelWorkspaceInvitation({ workspace_id: workspaceId, email }),
    t('invite_canceled_toast'),
  );
