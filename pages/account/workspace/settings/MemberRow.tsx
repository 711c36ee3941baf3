import type { CSSProperties } from 'react';
import { InvitationStatus } from '#contract/records/workspace-codes.ts';
import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { t } from '#pages/base/translate.ts';
import { FallbackAvatarIcon } from '#pages/icons/account-icons.tsx';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import { highlightSearchTerm } from '#pages/ui/highlight-search-term.tsx';
import { MemberAction } from './MemberAction.tsx';
import { MemberRole } from './MemberRole.tsx';
import styles from './MemberTable.module.css';

interface MemberRowProps {
  readonly member: WorkspaceMember;
  readonly search: string;
  /** In the whole table, of which only a part is drawn. */
  readonly position: number;
  readonly style?: CSSProperties;
}

export function MemberRow({ member, search, position, style }: MemberRowProps) {
  const { user_name: name = '', user_email: email = '', avatar_url: picture } = member;
  const isPending = member.invitation_status === InvitationStatus.PENDING;
  return (
    <tr aria-rowindex={position} className={styles.row} style={style}>
      <td className={styles.member}>
        {isPending ? (
          <>
            <span className={styles.seat}>
              <FallbackAvatarIcon />
            </span>
            <span className={styles.name}>{t('members_invited_seat_label')}</span>
          </>
        ) : (
          <>
            <Avatar name={name} iconUrl={picture} />
            <span className={styles.name}>
              {highlightSearchTerm(name, search)}
              {member.is_myself && t('members_you')}
            </span>
          </>
        )}
      </td>
      <td className={styles.email} title={email}>
        {highlightSearchTerm(email, search)}
      </td>
      <td className={styles.role}>
        {isPending ? (
          <span className={styles.pending}>{t('members_status_pending')}</span>
        ) : (
          <MemberRole member={member} />
        )}
      </td>
      <td className={styles.action}>
        <MemberAction member={member} />
      </td>
    </tr>
  );
}
