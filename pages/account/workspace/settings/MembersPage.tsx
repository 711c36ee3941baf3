import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { SearchIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { useTeam } from '../use-team.ts';
import { MemberTable } from './MemberTable.tsx';
import styles from './MembersPage.module.css';

/** Everybody who has a seat in the team or is invited to one. */
export function MembersPage() {
  const { currentWorkspace, members, canInvite } = useTeam();
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  const found = members.filter(({ user_name: name = '', user_email: email = '' }) =>
    [name, email].some((text) => text.toLowerCase().includes(wanted)),
  );

  return (
    <section className={styles.page} aria-label={t('members_page_title')}>
      <h2 className={styles.title}>{t('members_page_title')}</h2>
      <div className={styles.tools}>
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- in a large team one looks for somebody
          autoFocus
          allowClear
          prefix={<SearchIcon />}
          aria-label={t('members_search_placeholder')}
          placeholder={t('members_search_placeholder')}
          value={search}
          onChange={({ target }) => setSearch(target.value)}
        />
        {canInvite && currentWorkspace && (
          <Button
            variant="black"
            onClick={() => openDialog('inviteMember', { workspaceId: currentWorkspace.workspace_id })}
          >
            {t('members_invite_btn')}
          </Button>
        )}
      </div>
      <MemberTable members={found} search={wanted} />
    </section>
  );
}
