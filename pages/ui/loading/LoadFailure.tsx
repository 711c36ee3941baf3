import { useEffect, useEffectEvent, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import { Button } from '../buttons/Button.tsx';
import styles from './LoadFailure.module.css';

interface LoadFailureProps {
  /** What failed, if the place doesn't say it. */
  readonly text?: string;
  readonly onRetry: () => void;
}

/**
 * Stands where something should be that did not load, in the middle of that place. When the network returns it tries
 * again by itself.
 */
export function LoadFailure({ text = t('not_loaded'), onRetry }: LoadFailureProps) {
  const returns = useConnectionReturns();
  const [returnsBefore] = useState(returns);
  const retry = useEffectEvent(onRetry);
  useEffect(() => {
    if (returns > returnsBefore) retry();
  }, [returns, returnsBefore]);

  return (
    <div className={styles.failure}>
      <p role="alert">{text}</p>
      <Button variant="grayOutline" onClick={onRetry}>
        {t('retry_now')}
      </Button>
    </div>
  );
}
