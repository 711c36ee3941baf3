import clsx from 'clsx';
import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { pinItem } from '#pages/experts/expert-menu.tsx';
import { MoreIcon } from '#pages/icons/action-icons.tsx';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import styles from './TaskHistory.module.css';

interface PinnedExpertProps {
  readonly expert: Expert;
  readonly isCurrent: boolean;
  readonly onOpen: () => void;
}

export function PinnedExpert({ expert, isCurrent, onOpen }: PinnedExpertProps) {
  return (
    <li className={clsx(styles.row, isCurrent && styles.selected)}>
      <button type="button" className={styles.title} aria-current={isCurrent ? 'page' : undefined} onClick={onOpen}>
        <Avatar name={expert.name} iconUrl={expert.icon_url} size={20} />
        <span className={styles.text}>{expert.name}</span>
      </button>
      <div className={styles.menu}>
        <Dropdown menu={[pinItem(expert, true)]} placement="bottomRight" iconSize={16}>
          <button type="button" className={styles.more} aria-label={t('more_actions')}>
            <MoreIcon />
          </button>
        </Dropdown>
      </div>
    </li>
  );
}
