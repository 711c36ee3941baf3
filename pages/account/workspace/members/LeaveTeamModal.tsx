import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { useTeam } from '../use-team.ts';
import { leaveTeam } from './leave-team.ts';
import { MemberSelect } from './MemberSelect.tsx';
import { TeamDialog } from './TeamDialog.tsx';
import { useOpeningState } from '#pages/ui/dialogs/use-opening-state.ts';

export default function LeaveTeamModal({ isOpen, request, close }: DialogProps<'leaveTeam'>) {
  const { isOwner } = useTeam();
  const [newOwnerId, setNewOwnerId] = useOpeningState<string | undefined>(request, () => undefined);
  return (
    <TeamDialog
      isOpen={isOpen}
      title={t('leave_team_modal_title', request.workspaceName)}
      missing={isOwner && !newOwnerId && t('select_member_to_transfer')}
      act={() => leaveTeam(request.workspaceId, newOwnerId)}
      close={close}
    >
      <p>{t(isOwner ? 'leave_team_modal_notice' : 'leaving_team_modal_notice')}</p>
      {isOwner && (
        <MemberSelect label={t('leave_team_modal_transfer_label')} value={newOwnerId} onChange={setNewOwnerId} />
      )}
    </TeamDialog>
  );
}
