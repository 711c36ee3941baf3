import { t } from '#pages/base/translate.ts';
import { MoreIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import styles from './McpCard.module.css';

interface ConnectorMenuProps {
  /** That of the connector. */
  readonly name: string;
  readonly entries?: readonly DropdownMenuItem[];
  /** Hidden from users who may not do it. */
  readonly remove?: () => void;
}

export function ConnectorMenu({ name, entries = [], remove }: ConnectorMenuProps) {
  const deletion: DropdownMenuItem = { key: 'delete', type: 'warning', label: t('website_delete'), onClick: remove };
  return (
    <Dropdown menu={remove ? [...entries, deletion] : entries}>
      <button type="button" className={styles.more} aria-label={t('mcp_actions_named', name)}>
        <MoreIcon />
      </button>
    </Dropdown>
  );
}
