import clsx from 'clsx';
import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { AccountHeader } from './AccountHeader.tsx';
import { useAccountEntries } from './use-account-entries.tsx';
import { useTeamGuide } from './use-team-guide.ts';
import { UserPicture } from './UserPicture.tsx';
import styles from './ProfileMenu.module.css';

/** Shows who is signed in; opens the account menu. */
export function ProfileMenu({ isCollapsed }: { readonly isCollapsed: boolean }) {
  const name = useAppSelector(({ user }) => user.subUserName || user.userName);
  const picture = useAppSelector(({ user }) => user.webAvatar);
  const { isTeamUser } = useWorkspace();
  const [isOpen, setIsOpen] = useState(false);
  const guide = useTeamGuide(() => setIsOpen(true));
  const menu = useAccountEntries();
  const dispatch = useAppDispatch();

  const changeOpen = (isWanted: boolean) => {
    setIsOpen(isWanted);
    // Others may have changed the user's teams.
    if (isWanted) void dispatch(fetchUserExtraInfo());
    else guide.end();
  };
  return (
    <Dropdown
      menu={menu}
      placement="topLeft"
      iconSize={20}
      open={isOpen}
      onOpenChange={changeOpen}
      customContent={<AccountHeader hasTeamGuide={guide.isShown} onSwitch={() => changeOpen(false)} />}
      desktopClassName={styles.trigger}
      overlayClassName={styles.menu}
    >
      <button
        type="button"
        aria-label={name ? `${t('account_menu')}: ${name}` : t('account_menu')}
        className={clsx(styles.account, isCollapsed && styles.collapsed)}
      >
        <UserPicture key={picture} address={picture} />
        {!isCollapsed && (
          <span className={styles.names}>
            <span className={styles.name}>{name}</span>
            {isTeamUser && <span className={styles.team}>{t('team')}</span>}
          </span>
        )}
      </button>
    </Dropdown>
  );
}
