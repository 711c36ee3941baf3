import clsx from 'clsx';
import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { expertActions, pinExpert } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { MoreIcon } from '#pages/icons/action-icons.tsx';
import { PanelPinIcon } from '#pages/icons/panel-icons.tsx';
import { Avatar } from '#pages/ui/Avatar.tsx';
import { Dropdown } from '#pages/ui/Dropdown.tsx';
import styles from './TaskHistory.module.css';

interface PinnedExpertProps {
  readonly expert: Expert;
  readonly isCurrent: boolean;
  readonly onOpen: () => void;
}

export function PinnedExpert({ expert, isCurrent, onOpen }: PinnedExpertProps) {
  const dispatch = useAppDispatch();

  const unpin = async () => {
    const { id } = expert;
    dispatch(expertActions.updateLocalPinStatus({ id, isPinned: false }));
    try {
      const answer = await dispatch(pinExpert({ expert_id: id, is_pinned: false })).unwrap();
      if (isAccepted(answer)) {
        toast.success(t('unpin_expert_success'));
        return;
      }
      toast.error(t('pin_expert_failed'));
    } catch (error) {
      // The API client has told the user.
      console.error('Failed to unpin expert:', error);
    }
    dispatch(expertActions.updateLocalPinStatus({ id, isPinned: true }));
  };

  const menu = [{ key: 'unpin', label: t('unpin_action'), icon: <PanelPinIcon pined />, onClick: () => void unpin() }];
  return (
    <li className={clsx(styles.row, isCurrent && styles.selected)}>
      <button type="button" className={styles.title} aria-current={isCurrent ? 'page' : undefined} onClick={onOpen}>
        <Avatar name={expert.name} iconUrl={expert.icon_url} size={20} />
        <span className={styles.text}>{expert.name}</span>
      </button>
      <div className={styles.menu}>
        <Dropdown menu={menu} placement="bottomRight" iconSize={16}>
          <button type="button" className={styles.more} aria-label={t('more_actions')}>
            <MoreIcon />
          </button>
        </Dropdown>
      </div>
    </li>
  );
}
