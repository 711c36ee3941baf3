import { useNavigate } from 'react-router';
import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { EditIcon, MoreIcon } from '#pages/icons/action-icons.tsx';
import { PanelPinIcon } from '#pages/icons/panel-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { copyLinkItem, deleteItem, duplicateItem } from '../expert-menu.tsx';
import { setPinned } from '../set-pinned.ts';
import { builderUrl } from './builder-url.ts';

interface ExpertCardActionsProps {
  readonly expert: Expert;
  readonly isMine: boolean;
  readonly onMenuChange: (isOpen: boolean) => void;
}

/** What can be done with an expert of the gallery. */
export function ExpertCardActions({ expert, isMine, onMenuChange }: ExpertCardActionsProps) {
  const navigate = useNavigate();
  const { is_pinned: isPinned = false } = expert;
  const edit: DropdownMenuItem = {
    key: 'edit',
    label: t('edit'),
    icon: <EditIcon size={16} />,
    onClick: () => void navigate(builderUrl(expert)),
  };
  const menu = isMine
    ? [copyLinkItem(expert), edit, duplicateItem(expert), deleteItem(expert)]
    : [copyLinkItem(expert), duplicateItem(expert)];
  return (
    <>
      {expert.publish_status !== ExpertVisibility.Draft && (
        <IconButton tip={t(isPinned ? 'unpin_action' : 'pin_action')} onClick={() => void setPinned(expert, !isPinned)}>
          <PanelPinIcon pined={isPinned} />
        </IconButton>
      )}
      <Dropdown menu={menu} placement="bottomRight" iconSize={16} onOpenChange={onMenuChange}>
        <IconButton label={t('more_actions')}>
          <MoreIcon />
        </IconButton>
      </Dropdown>
    </>
  );
}
