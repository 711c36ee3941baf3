import clsx from 'clsx';
import type { ReactNode } from 'react';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import styles from './SidebarEntry.module.css';

interface SidebarEntryProps {
  readonly label: string;
  readonly icon: ReactNode;
  readonly isCollapsed: boolean;
  readonly isActive?: boolean;
  /** Stands at the right end: a badge, or the key that does the same. */
  readonly end?: ReactNode;
  /** Shows the end only under the pointer. */
  readonly isEndHint?: boolean;
  readonly onClick: () => void;
}

/** One line of the sidebar; its icon alone, with the label as a hint, when the sidebar is collapsed. */
export function SidebarEntry(props: SidebarEntryProps) {
  const { label, icon, isCollapsed, isActive, end, isEndHint, onClick } = props;
  return (
    <Hint text={isCollapsed ? label : ''} placement="right">
      <button
        type="button"
        aria-label={isCollapsed || isEndHint ? label : undefined}
        aria-current={isActive ? 'page' : undefined}
        className={clsx(styles.entry, isCollapsed && styles.collapsed, isActive && styles.active)}
        onClick={onClick}
      >
        <span className={styles.icon}>{icon}</span>
        {!isCollapsed && <span className={styles.label}>{label}</span>}
        {!isCollapsed && end && <span className={clsx(isEndHint && styles.hint)}>{end}</span>}
      </button>
    </Hint>
  );
}
