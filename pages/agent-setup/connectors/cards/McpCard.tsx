import type { ReactNode } from 'react';
import { McpServerIcon, type McpServerIconProps } from '../McpServerIcon.tsx';
import styles from './McpCard.module.css';

interface McpCardProps extends Pick<McpServerIconProps, 'serverName' | 'source'> {
  readonly name: string;
  readonly description?: string;
  readonly tag?: string;
  /** What can be done with the connector, or how it is. */
  readonly children?: ReactNode;
}

export function McpCard({ serverName, source, name, description, tag, children }: McpCardProps) {
  return (
    <li className={styles.card}>
      <div className={styles.top}>
        <McpServerIcon serverName={serverName} source={source} size={32} />
        <div className={styles.actions}>{children}</div>
      </div>
      <h3 className={styles.name}>
        <span title={name}>{name}</span>
        {tag && <small className={styles.tag}>{tag}</small>}
      </h3>
      <p className={styles.description} title={description}>
        {description}
      </p>
    </li>
  );
}
