import { useEffect } from 'react';
import type { ExpertMcpConfig } from '#contract/records/expert.ts';
import { McpServerIcon } from '#pages/agent-setup/connectors/McpServerIcon.tsx';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchAddedServers } from '#pages/core/store/slices/mcp-slice.ts';
import { AddIcon, SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { McpIcon } from '#pages/icons/app-icons.tsx';
import { useFocusAfterRemoval } from '#pages/ui/dialogs/use-focus-after-removal.ts';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import { SwitchRow } from '#pages/ui/fields/SwitchRow.tsx';
import box from './ExpertCapabilitiesSection.module.css';
import styles from './ConnectorBox.module.css';
import { connectorConfigs, nameOfConnector } from './connector-configs.ts';

interface ConnectorBoxProps {
  readonly chosen: readonly ExpertMcpConfig[];
  readonly onChange: (chosen: ExpertMcpConfig[]) => void;
  readonly disabled: boolean;
}

/** The connectors that the expert may use, out of those that the user has added. */
export function ConnectorBox({ chosen, onChange, disabled }: ConnectorBoxProps) {
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const isLoading = useAppSelector(({ mcp }) => mcp.loading.mcpAdded);
  const dispatch = useAppDispatch();
  const hasNone = added.length === 0;
  useEffect(() => {
    if (hasNone) void dispatch(fetchAddedServers());
  }, [dispatch, hasNone]);

  const names = chosen.map(nameOfConnector);
  const toggle = (name: string) => {
    const wanted = names.includes(name) ? names.filter((other) => other !== name) : [...names, name];
    onChange(connectorConfigs(wanted, chosen, added));
  };
  const shown = added.filter(({ base_info: { server_name: name } }) => names.includes(name));
  const keepPlace = useFocusAfterRemoval(shown.length);
  const offered = added.filter(({ server_id: id }) => id !== 0);

  const menu: DropdownMenuItem[] = offered.map(({ base_info: { server_name: name, exhibit_name: title, type } }) => ({
    key: name,
    icon: <McpServerIcon serverName={name} source={type} />,
    label: <SwitchRow name={title || name} isOn={names.includes(name)} />,
    onClick: () => toggle(name),
  }));
  if (menu.length === 0) menu.push({ label: isLoading ? <Spinner /> : t('no_mcp_added'), disabled: true });
  menu.push({ type: 'divider' });
  menu.push({ label: t('mcp_market'), icon: <McpIcon />, onClick: () => openDialog('connectors', {}) });

  return (
    <div className={box.box}>
      {shown.length === 0 ? (
        <span className={box.empty}>{t('expert_config_mcp_placeholder')}</span>
      ) : (
        <ul className={box.content}>
          {shown.map(({ base_info: { server_name: name, exhibit_name: title, type } }) => (
            <li key={name} className={styles.chip}>
              <McpServerIcon serverName={name} source={type} />
              {title || name}
              {!disabled && (
                <button
                  type="button"
                  aria-label={t('remove_file', title || name)}
                  onClick={({ currentTarget }) => {
                    keepPlace(currentTarget);
                    toggle(name);
                  }}
                >
                  <SmallCloseIcon />
                </button>
              )}
            </li>
          ))}
        </ul>
      )}
      <Dropdown menu={menu} placement="topRight" iconSize={16} disabled={disabled} menuClassName={styles.menu}>
        <IconButton label={t('expert_config_mcp_placeholder')} disabled={disabled}>
          <AddIcon />
        </IconButton>
      </Dropdown>
    </div>
  );
}
