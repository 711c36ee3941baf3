import type { ReactNode } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { McpList } from '#pages/core/store/slices/mcp-slice.ts';
import { DotLoader } from '#pages/ui/loading/DotLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { readConnectors } from '../change-connectors.ts';
import styles from './McpCards.module.css';

interface McpCardsProps {
  readonly list: McpList;
  readonly cards: readonly ReactNode[];
  /** Stands there when the service has none. */
  readonly empty?: ReactNode;
}

/** The cards of a list, which stay while it is read again. A loader or a failure shows only before the first answer. */
export function McpCards({ list, cards, empty }: McpCardsProps) {
  const isKnown = useAppSelector(({ mcp }) => mcp.known[list]);
  const hasFailed = useAppSelector(({ mcp }) => mcp.error[list]);
  if (isKnown) return cards.length > 0 ? <ul className={styles.cards}>{cards}</ul> : empty;
  if (hasFailed) return <LoadFailure onRetry={() => void readConnectors()} />;
  return (
    <div className={styles.loading}>
      <DotLoader />
    </div>
  );
}
