import type { WorkspaceMember } from '#contract/records/workspace.ts';
import { t } from '#pages/base/translate.ts';
import { useRowsInView } from '#pages/ui/scrolling/use-rows-in-view.ts';
import { MemberRow } from './MemberRow.tsx';
import styles from './MemberTable.module.css';

/** As in the style sheet. */
const ROW_HEIGHT = 64;

interface MemberTableProps {
  readonly members: readonly WorkspaceMember[];
  /** Marked where it stands in names and addresses. */
  readonly search: string;
}

/** Draws only the rows in view: a team can be large. */
export function MemberTable({ members, search }: MemberTableProps) {
  const { first, end, setScroller } = useRowsInView(ROW_HEIGHT);
  const columns = [
    t('members_table_member_header', members.length),
    t('members_table_email_header'),
    t('members_table_role_header'),
    t('members_table_actions_header'),
  ];
  return (
    <table aria-rowcount={members.length + 1} className={styles.table}>
      <thead>
        <tr className={styles.head}>
          {columns.map((column) => (
            <th key={column} scope="col">
              {column}
            </th>
          ))}
        </tr>
      </thead>
      <tbody ref={setScroller} className={styles.scroller}>
        {members.length === 0 && (
          <tr>
            <td className={styles.nobody}>{t('member_search_no_results')}</td>
          </tr>
        )}
        {members.slice(first, end).map((member, index, drawn) => (
          <MemberRow
            key={member.user_id ?? member.user_email}
            member={member}
            search={search}
            position={first + index + 2}
            // The rows that are not drawn keep their room.
            style={{
              marginTop: index === 0 ? first * ROW_HEIGHT : 0,
              marginBottom: index === drawn.length - 1 ? Math.max(0, members.length - end) * ROW_HEIGHT : 0,
            }}
          />
        ))}
      </tbody>
    </table>
  );
}
