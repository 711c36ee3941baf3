import { t } from '#pages/base/translate.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import type { OrganizationWithProjects } from './use-supabase-projects.ts';
import styles from './Supabase.module.css';

interface OrganizationMenuProps {
  readonly organizations: readonly OrganizationWithProjects[];
  readonly selected?: OrganizationWithProjects;
  readonly onPick: (id: string) => void;
  readonly onAdd: () => void;
}

export function OrganizationMenu({ organizations, selected, onPick, onAdd }: OrganizationMenuProps) {
  const name = selected?.name ?? t('please_select_item');
  return (
    <Dropdown
      placement="bottomLeft"
      iconSize={16}
      menu={[
        ...organizations.map(({ id, name: label }) => ({
          key: id,
          label,
          active: id === selected?.id,
          onClick: () => onPick(id),
        })),
        { key: 'line', type: 'divider' as const },
        { key: 'add', label: t('add_more_organization'), icon: <AddIcon size={16} />, onClick: onAdd },
      ]}
    >
      <button type="button" className={styles.picker} aria-label={`${t('supabase_organization')}: ${name}`}>
        {name}
        <ChevronIcon />
      </button>
    </Dropdown>
  );
}
