import { McpServerIcon } from './McpServerIcon.tsx';
import styles from './PresetMcpLabel.module.css';
import type { PresetMcpServer } from './preset-mcp-servers.ts';

interface PresetMcpLabelProps {
  readonly server: PresetMcpServer;
  readonly iconSize?: number;
}

export function PresetMcpLabel({ server, iconSize = 16 }: PresetMcpLabelProps) {
  return (
    <span className={styles.label}>
      <McpServerIcon serverName={server.key} size={iconSize} />
      {server.text}
    </span>
  );
}
