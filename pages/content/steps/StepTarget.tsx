import clsx from 'clsx';
import styles from './StepTarget.module.css';

interface StepTargetProps {
  readonly text: string;
  /** A long path loses its start: files differ in their names. */
  readonly isPath?: boolean;
  readonly className?: string;
}

/** What a step works on, in one line. */
export function StepTarget({ text, isPath, className }: StepTargetProps) {
  return (
    <span className={clsx(styles.target, isPath && styles.path, className)} title={text}>
      {isPath ? <bdi dir="ltr">{text}</bdi> : text}
    </span>
  );
}
