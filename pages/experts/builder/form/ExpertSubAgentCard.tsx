import type { ExpertSubAgentConfig } from '#contract/records/expert.ts';
import { McpServerIcon } from '#pages/agent-setup/connectors/McpServerIcon.tsx';
import { t } from '#pages/base/translate.ts';
import { DeleteIcon, EditIcon, MoreIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { nameOfConnector } from './connector-configs.ts';
import styles from './ExpertSubAgentCard.module.css';

const MOST_ICONS = 4;

interface ExpertSubAgentCardProps {
  readonly subAgent: ExpertSubAgentConfig;
  readonly onEdit: () => void;
  readonly onDelete: () => void;
  readonly disabled: boolean;
}

/** One of the expert's own sub-agents, with its connectors. */
export function ExpertSubAgentCard({ subAgent, onEdit, onDelete, disabled }: ExpertSubAgentCardProps) {
  const connectors = (subAgent.expert_mcp_custom_configs ?? []).map(nameOfConnector);
  const menu: DropdownMenuItem[] = [
    { label: t('edit'), icon: <EditIcon size={16} />, onClick: onEdit },
    { label: t('confirm_delete'), icon: <DeleteIcon size={16} />, type: 'warning', onClick: onDelete },
  ];
  return (
    <li className={styles.card}>
      <div className={styles.title}>
        <span className={styles.name}>{subAgent.name}</span>
        <Dropdown menu={menu} iconSize={16} disabled={disabled}>
          <IconButton tip={t('more_actions')} disabled={disabled}>
            <MoreIcon />
          </IconButton>
        </Dropdown>
      </div>
      <p className={styles.description}>{subAgent.description}</p>
      {connectors.length > 0 && (
        <div className={styles.connectors}>
          {connectors.slice(0, MOST_ICONS).map((name) => (
            <McpServerIcon key={name} serverName={name} size={20} />
          ))}
          {connectors.length > MOST_ICONS && `+${connectors.length - MOST_ICONS}`}
        </div>
      )}
    </li>
  );
}
