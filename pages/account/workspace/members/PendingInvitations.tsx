import { t } from '#pages/base/translate.ts';
import { RemoveInviteeIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useFocusAfterRemoval } from '#pages/ui/dialogs/use-focus-after-removal.ts';
import { roleLabel, useTeam } from '../use-team.ts';
import { cancelInvitation } from './ask-about-member.ts';
import styles from './InviteMemberModal.module.css';

interface PendingInvitationsProps {
  readonly workspaceId: number;
  readonly isBusy: boolean;
  readonly run: (act: () => Promise<boolean>) => void;
}

/** Below the form for the next invitation. */
export function PendingInvitations({ workspaceId, isBusy, run }: PendingInvitationsProps) {
  const { pendingInvitations } = useTeam();
  const keepPlace = useFocusAfterRemoval(pendingInvitations.length);
  if (pendingInvitations.length === 0) return null;
  return (
    <section className={styles.pending}>
      <h3>{t('invite_member_pending_list_title')}</h3>
      <ul className={styles.list}>
        {pendingInvitations.map(({ user_email: email = '', role }) => (
          <li key={email} className={styles.invitation}>
            <span className={styles.email}>{email}</span>
            <span className={styles.role}>{roleLabel(role)}</span>
            <IconButton
              tip={t('members_action_cancel')}
              label={t('cancel_invitation_of', email)}
              disabled={isBusy}
              onClick={({ currentTarget }) => {
                keepPlace(currentTarget);
                run(() => cancelInvitation(workspaceId, email));
              }}
            >
              <RemoveInviteeIcon />
            </IconButton>
          </li>
        ))}
      </ul>
    </section>
  );
}
