import { useMemo } from 'react';
import { McpServerSource } from '#contract/records/connector.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { textOf } from '#pages/base/read-fields.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import { tIn } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { ConfiguredCheckIcon } from '#pages/icons/app-icons.tsx';
import styles from './ChatCard.module.css';

/** Adds the connector that the agent has made in this chat. */
export function MadeConnectorEntry({ language }: { readonly language: string }) {
  const messages = useAppSelector(({ history }) => history.chatMessageHistory);
  const made = useMemo(
    () => messages.findLast((message) => readCallOf(message)?.type === ToolType.CreateMCPProject),
    [messages],
  );
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  const server = (made && readCallOf(made)?.result) ?? {};
  const id = Number((server['artifact'] as { id?: unknown } | undefined)?.id);
  if (!id) return null;

  if (added.some(({ base_info: { mcp_artifact_id: known } }) => known === id)) {
    return (
      <p className={styles.card}>
        <ConfiguredCheckIcon />
        {tIn(language, 'added_custom_mcp')}
      </p>
    );
  }
  const connector = {
    type: McpServerSource.AgentArtifact,
    mcp_artifact_id: id,
    server_name: textOf(server, 'server_name'),
    exhibit_name: textOf(server, 'exhibit_name'),
    description: textOf(server, 'description'),
    env_config: textOf(server, 'env_config'),
    arg_config: textOf(server, 'args_config'),
  };
  return (
    <button type="button" className={styles.card} onClick={() => openDialog('connectorSettings', { connector })}>
      <AddIcon size={16} />
      {tIn(language, 'add_custom_mcp')}
    </button>
  );
}
