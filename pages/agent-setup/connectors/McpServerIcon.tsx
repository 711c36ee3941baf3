import { DefaultConnectorIcon, LetterAvatarIcon } from '#pages/icons/connector-icons.tsx';
import { connectorLogos } from '#pages/icons/connector-logos.tsx';
import styles from './McpServerIcon.module.css';

interface McpServerIconProps {
  readonly serverName: string;
  readonly size?: number;
}

/** The logo of a connector that is known by its name, else its first letter. */
export function McpServerIcon({ serverName, size = 16 }: McpServerIconProps) {
  // Users name connectors as they like: also “constructor”.
  const Logo = Object.hasOwn(connectorLogos, serverName) ? connectorLogos[serverName] : undefined;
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
