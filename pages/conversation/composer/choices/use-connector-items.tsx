import { ChatType } from '#contract/records/chat.ts';
import { CUSTOM_MCP_KEY } from '#contract/records/connector.ts';
import { connectorState } from '#pages/agent-setup/connectors/connector-state.ts';
import { McpServerIcon } from '#pages/agent-setup/connectors/McpServerIcon.tsx';
import { presetMcpServers } from '#pages/agent-setup/connectors/preset-mcp-servers.ts';
import { t } from '#pages/base/translate.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { hasToken } from '#pages/core/sign-in/token-storage.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { mcpActions } from '#pages/core/store/slices/mcp-slice.ts';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { McpMarketIcon } from '#pages/icons/connector-icons.tsx';
import type { DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { SwitchRow } from '#pages/ui/fields/SwitchRow.tsx';
import styles from './ComposerToolsMenu.module.css';

const FAULTS = {
  ready: undefined,
  verifying: 'mcp_verifying',
  failed: 'mcp_error',
  unfinished: 'mcp_unfinished',
} as const;

/** The connectors that the next message may use. Those that everybody has are always on. */
export function useConnectorItems(): readonly DropdownMenuItem[] {
  const dispatch = useAppDispatch();
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const selected = useAppSelector(({ mcp }) => mcp.selectedMcps);
  const settings = useAppSelector(({ user }) => user.userExtraInfo);
  const mayBuild = useAppSelector(({ history }) => history.chatType !== ChatType.AgentLab);
  const select = (key: string) => dispatch(mcpActions.handleSelectMcp(key));

  const presets = presetMcpServers().map(({ key, text }) => ({
    key,
    label: <SwitchRow name={text} isOn isDisabled />,
    icon: <McpServerIcon serverName={key} />,
    disabled: true,
    className: styles.preset,
  }));
  const own = added
    .filter(({ server_id: id }) => id !== 0)
    .map((server) => {
      const { server_name: name, exhibit_name: shown, type } = server.base_info;
      const fault = FAULTS[connectorState(server, settings)];
      return {
        key: name,
        label: <SwitchRow name={shown || name} fault={fault && t(fault)} isOn={selected.includes(name)} />,
        icon: <McpServerIcon serverName={name} source={type} />,
        autoClose: false,
        onClick: () => select(name),
      };
    });

  const further: DropdownMenuItem[] = [
    {
      key: 'manage',
      label: t('mcp_market'),
      icon: <SettingsIcon size={16} />,
      onClick: () => (hasToken() ? openDialog('connectors') : openLogin()),
    },
  ];
  if (mayBuild) {
    further.push({
      key: 'build',
      label: t('build_mcp_using_agent'),
      icon: <McpMarketIcon />,
      active: selected.includes(CUSTOM_MCP_KEY),
      onClick: () => select(CUSTOM_MCP_KEY),
    });
  }
  return [...presets, ...own, { key: 'divider', type: 'divider' }, ...further];
}
