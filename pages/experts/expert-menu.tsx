import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { CopyIcon, DeleteIcon, LinkIcon } from '#pages/icons/action-icons.tsx';
import { PanelPinIcon } from '#pages/icons/panel-icons.tsx';
import type { DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { askToDeleteExpert } from './ask-to-delete-expert.ts';
import { duplicateExpert } from './duplicate-expert.ts';
import { setPinned } from './set-pinned.ts';

// What can be done with an expert, as items for the menu of whoever shows one.

export const pinItem = (expert: Expert, isPinned: boolean): DropdownMenuItem => ({
  key: 'pin',
  label: t(isPinned ? 'unpin_action' : 'pin_action'),
  icon: <PanelPinIcon pined={isPinned} />,
  onClick: () => void setPinned(expert, !isPinned),
});

/** Others find the expert under the link in their gallery. */
export const copyLinkItem = ({ id }: Expert): DropdownMenuItem => ({
  key: 'link',
  label: t('copy_share_link'),
  icon: <LinkIcon />,
  onClick: () => void copyText({ content: `${siteLinks().site}/experts?preview_expert_id=${id}` }),
});

export const duplicateItem = ({ id }: Expert): DropdownMenuItem => ({
  key: 'duplicate',
  label: t('duplicate_agent_action'),
  icon: <CopyIcon />,
  onClick: () => void duplicateExpert(id),
});

export const deleteItem = (expert: Expert): DropdownMenuItem => ({
  key: 'delete',
  type: 'warning',
  label: t('delete_expert_title'),
  icon: <DeleteIcon size={16} />,
  onClick: () => askToDeleteExpert(expert),
});
