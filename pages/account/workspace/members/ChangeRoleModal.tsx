import { MemberAction, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { t } from '#pages/base/translate.ts';
import { type MemberActionRequest, workspaceApi } from '#pages/core/api/workspaces.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { roleLabel } from '../use-team.ts';
import { changeTeam } from './change-team.ts';
import { MemberSelect } from './MemberSelect.tsx';
import { personName } from './person-name.ts';
import { type GivenRole, RoleSelect } from './RoleSelect.tsx';
import { TeamDialog } from './TeamDialog.tsx';
import { useOpeningState } from '#pages/ui/dialogs/use-opening-state.ts';
import styles from './TeamDialog.module.css';

const { OWNER } = WorkspaceRole;

/** A workspace has one owner: whoever hands it over gets another role. */
export default function ChangeRoleModal(props: DialogProps<'changeRole'>) {
  const { actionMember, targetRole } = props.request;
  if (targetRole === OWNER) return <HandOver {...props} />;
  return actionMember.role === OWNER ? <StepDown {...props} /> : <PlainChange {...props} />;
}

const change = (workspaceId: number, fields: Partial<MemberActionRequest>) => {
  const request = { workspace_id: workspaceId, action: MemberAction.CHANGE_ROLE, ...fields };
  return changeTeam(workspaceId, () => workspaceApi.workspaceMemberAction(request), t('role_update_toast'));
};

function PlainChange({ isOpen, request, close }: DialogProps<'changeRole'>) {
  const { workspaceId, actionMember, targetRole } = request;
  const roles = [roleLabel(actionMember.role), roleLabel(targetRole)] as const;
  return (
    <TeamDialog
      isOpen={isOpen}
      title={t('change_admin_to_member_modal_title', ...roles)}
      act={() => change(workspaceId, { target_user_id: actionMember.user_id, target_role: targetRole })}
      close={close}
    >
      <p className={styles.person}>{personName(actionMember)}</p>
      <p>{t('change_admin_to_member_modal_notice', ...roles)}</p>
    </TeamDialog>
  );
}

/** The owner makes somebody else the owner. */
function HandOver({ isOpen, request, close }: DialogProps<'changeRole'>) {
  const { workspaceId, actionMember } = request;
  const [ownRole, setOwnRole] = useOpeningState<GivenRole | undefined>(request, () => undefined);
  const fields = {
    target_user_id: actionMember.user_id,
    target_role: OWNER,
    transfer_owner_self_after_role: ownRole,
  };
  return (
    <TeamDialog
      isOpen={isOpen}
      title={t('transfer_ownership_title')}
      missing={!ownRole && t('select_role_to_transfer')}
      act={() => change(workspaceId, fields)}
      close={close}
    >
      <p className={styles.person}>{personName(actionMember)}</p>
      <p>{t('transfer_ownership_notice_1')}</p>
      <div className={styles.field}>
        {t('transfer_ownership_new_role')}
        <RoleSelect label={t('transfer_ownership_new_role')} value={ownRole} onChange={setOwnRole} />
      </div>
    </TeamDialog>
  );
}

/** The owner takes another role, and has to name a successor. */
function StepDown({ isOpen, request, close }: DialogProps<'changeRole'>) {
  const { workspaceId, targetRole } = request;
  const [newOwnerId, setNewOwnerId] = useOpeningState<string | undefined>(request, () => undefined);
  const fields = {
    target_role: OWNER,
    transfer_owner_to_user_id: newOwnerId,
    transfer_owner_self_after_role: targetRole,
  };
  return (
    <TeamDialog
      isOpen={isOpen}
      title={t('role_change_modal_title', roleLabel(targetRole))}
      missing={!newOwnerId && t('select_member_to_transfer')}
      act={() => change(workspaceId, fields)}
      close={close}
    >
      <p>{t('role_change_modal_transfer_notice')}</p>
      <MemberSelect label={t('role_change_modal_transfer_label')} value={newOwnerId} onChange={setNewOwnerId} />
    </TeamDialog>
  );
}
