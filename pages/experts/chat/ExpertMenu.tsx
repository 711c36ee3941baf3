import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { buildExpertUrl } from '#pages/core/page-paths.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { MoreIcon } from '#pages/icons/action-icons.tsx';
import { InfoIcon } from '#pages/icons/app-icons.tsx';
import { SidebarNewTaskIcon } from '#pages/icons/sidebar-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { copyLinkItem, duplicateItem, pinItem } from '../expert-menu.tsx';
import styles from './ExpertMenu.module.css';

/** What can be done with the expert of the open chat. */
export function ExpertMenu() {
  const navigate = useNavigate();
  const id = useAppSelector(({ expert }) => expert.chatExpertIds[0]);
  const info = useAppSelector(({ expert }) => expert.chatExpertInfo);
  const isPinned = useAppSelector(({ expert }) => expert.pinnedExperts.some((pinned) => pinned.id === id));
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId));
  if (!id) return null;

  const expert = { ...info, id };
  const newTask: DropdownMenuItem = {
    key: 'new',
    label: t('expert_menu_new_task'),
    icon: <SidebarNewTaskIcon />,
    onClick: () => void openPage(buildExpertUrl('/expert/chat', { expert_id: id }), navigate),
  };
  const menu: DropdownMenuItem[] = [
    hasChat ? newTask : copyLinkItem(expert),
    pinItem(expert, isPinned),
    duplicateItem(expert),
    {
      key: 'about',
      label: t('expert_menu_about'),
      icon: <InfoIcon size={16} />,
      onClick: () => openDialog('expertDetail', { expertId: id }),
    },
  ];
  return (
    <Dropdown menu={menu} placement="bottomRight" iconSize={16}>
      <button type="button" className={styles.button} aria-label={t('expert_menu')}>
        <MoreIcon />
      </button>
    </Dropdown>
  );
}
