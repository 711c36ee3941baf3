import { useState } from 'react';
import type { McpAddedServer } from '#contract/records/connector.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { McpServerIcon } from '../connectors/McpServerIcon.tsx';
import { PresetMcpLabel } from '../connectors/PresetMcpLabel.tsx';
import { ORBISK_MCP_KEY, presetMcpServers } from '../connectors/preset-mcp-servers.ts';
import { type OfferedTool, ToolChoice } from './ToolChoice.tsx';

interface ConnectorChoiceProps {
  readonly value?: string[];
  readonly onChange?: (names: string[]) => void;
}

/** The connectors that a sub-agent may use: those that the user has added, and those that everybody has. */
export function ConnectorChoice({ value = [], onChange = () => {} }: ConnectorChoiceProps) {
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const [former] = useState(value);
  const presets = presetMcpServers().filter(({ key }) => key !== ORBISK_MCP_KEY);
  const offered: OfferedTool<string>[] = [
    ...added.map(connectorTool),
    ...presets.map((server) => ({
      value: server.key,
      label: <PresetMcpLabel server={server} iconSize={20} />,
      description: server.desc,
    })),
  ];
  // The sub-agent may have connectors of somebody else, or one that is gone: they stay until they are taken away here.
  const others = former.filter((name) => !offered.some((tool) => tool.value === name));
  const tools = [
    ...offered,
    ...others.map((server_name) => connectorTool({ server_id: 0, base_info: { server_name } })),
  ];
  return (
    <ToolChoice
      title={t('sub_agent_tools_mcp_title')}
      tools={tools}
      chosen={value}
      onChange={onChange}
      extra={<AddConnector />}
    />
  );
}

function connectorTool({ server_id, base_info: info }: McpAddedServer): OfferedTool<string> {
  const name = info.server_name || String(server_id);
  return {
    value: name,
    label: (
      <>
        <McpServerIcon serverName={name} source={info.type} size={20} />
        {info.exhibit_name || name}
      </>
    ),
    description: info.description,
  };
}

function AddConnector() {
  const menu = [
    {
      label: t('sub_agent_tool_import_from_market'),
      onClick: () => openDialog('connectors', { tab: McpTab.Market }),
    },
    { label: t('sub_agent_tool_import_from_manually'), onClick: () => openDialog('customConnector') },
  ];
  return (
    <Dropdown menu={menu}>
      <IconButton tip={t('add')}>
        <AddIcon />
      </IconButton>
    </Dropdown>
  );
}
