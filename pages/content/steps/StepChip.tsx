import clsx from 'clsx';
import type { ReactNode } from 'react';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import styles from './StepChip.module.css';
import { StepTarget } from './StepTarget.tsx';

interface StepChipProps {
  readonly icon: ReactNode;
  readonly title?: string;
  /** What the step works on. */
  readonly target?: string;
  readonly isPath?: boolean;
  readonly status?: ToolCallStatus;
  readonly onClick?: () => void;
}

/** One step of the agent in one line. */
export function StepChip({ icon, title, target, isPath, status, onClick }: StepChipProps) {
  const className = clsx(styles.chip, status === ToolCallStatus.Failed && styles.failed);
  const content = (
    <>
      <span className={clsx('tool-call-message-icon', styles.icon)}>{icon}</span>
      {title && (
        <span className={clsx('tool-name', styles.title, status === ToolCallStatus.Start && styles.shimmer)}>
          {title}
        </span>
      )}
      {target && <StepTarget text={target} isPath={isPath} className={styles.target} />}
    </>
  );
  if (!onClick) return <div className={className}>{content}</div>;
  return (
    <button
      type="button"
      className={className}
      onClick={(event) => {
        // The row around it opens the whole step.
        event.stopPropagation();
        onClick();
      }}
    >
      {content}
    </button>
  );
}
