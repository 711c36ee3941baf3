import { useEffect, useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { RemoveInviteeIcon } from '#pages/icons/action-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { rememberPlace } from '#pages/ui/dialogs/place-in-page.ts';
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
  const count = pendingInvitations.length;
  /** Who goes on from the button of an invitation that is gone. */
  const findNext = useRef<ReturnType<typeof rememberPlace>>(undefined);
  useEffect(() => {
    if (document.activeElement === document.body) findNext.current?.()?.focus();
  }, [count]);
  if (count === 0) return null;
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
                findNext.current = rememberPlace(currentTarget);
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
