import clsx from 'clsx';
import { useNavigate } from 'react-router';
import { LogoutIcon } from '#pages/icons/account-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { logoutUser } from '#pages/core/sign-in/logout-user.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/Dropdown.tsx';
import { AccountHeader } from './AccountHeader.tsx';
import { UserPicture } from './UserPicture.tsx';
import styles from './ProfileMenu.module.css';

/** Shows who is signed in; opens the account menu. */
export function ProfileMenu({ isCollapsed }: { readonly isCollapsed: boolean }) {
  const name = useAppSelector(({ user }) => user.subUserName || user.userName);
  const picture = useAppSelector(({ user }) => user.webAvatar);
  const realUserID = useAppSelector(({ user }) => user.realUserID);
  const dispatch = useAppDispatch();
  const navigate = useNavigate();

  const logout = async () => {
    void trackEvent({ id: 'login_click', login_clk_type: 'log_out' });
    await navigate('/', { replace: true });
    dispatch(leaveTask());
    await logoutUser();
  };

  const menu: DropdownMenuItem[] = [
    { key: 'logout', label: t('logout_btn'), icon: <LogoutIcon />, onClick: () => void logout() },
  ];
  return (
    <Dropdown
      menu={menu}
      placement="topLeft"
      iconSize={20}
      customContent={<AccountHeader userId={realUserID} />}
      desktopClassName={styles.trigger}
    >
      <button
        type="button"
        aria-label={name ? `${t('account_menu')}: ${name}` : t('account_menu')}
        className={clsx(styles.account, isCollapsed && styles.collapsed)}
      >
        <UserPicture key={picture} address={picture} />
        {!isCollapsed && <span className={styles.name}>{name}</span>}
      </button>
    </Dropdown>
  );
}
