import { McpServerSource } from '#contract/records/connector.ts';
import { DefaultConnectorIcon, LetterAvatarIcon } from '#pages/icons/connector-icons.tsx';
import { connectorLogos } from '#pages/icons/connector-logos.tsx';
import styles from './McpServerIcon.module.css';

export interface McpServerIconProps {
  readonly serverName: string;
  /** Users can name theirs like one of ours; it gets no logo for that. */
  readonly source?: McpServerSource | undefined;
  readonly size?: number;
}

/** Users name connectors as they like: also “constructor”. */
export const hasLogo = (serverName: string, source?: McpServerSource): boolean =>
  source !== McpServerSource.UserCustomized && Object.hasOwn(connectorLogos, serverName);

/** The logo of a connector that is known by its name, else its first letter. */
export function McpServerIcon({ serverName, source, size = 16 }: McpServerIconProps) {
  const Logo = hasLogo(serverName, source) ? connectorLogos[serverName] : undefined;
  const [letter] = serverName;
  if (Logo) {
    return (
      <span className={styles.logo} style={{ width: size, height: size }}>
        <Logo />
      </span>
    );
  }
  if (letter) return <LetterAvatarIcon char={letter} width={size} height={size} />;
  return <DefaultConnectorIcon width={size} height={size} />;
}
