import clsx from 'clsx';
import { type ReactNode, useState } from 'react';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import styles from './ChoiceDropdown.module.css';

interface ChoiceDropdownProps {
  /** What is chosen now. */
  readonly children: ReactNode;
  /** Names the button to screen readers. */
  readonly label?: string;
  readonly menu: readonly DropdownMenuItem[];
}

/** A button that shows what is chosen, and offers the rest. */
export function ChoiceDropdown({ children, label, menu }: ChoiceDropdownProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Dropdown menu={menu} iconSize={18} open={isOpen} onOpenChange={setIsOpen}>
      <button type="button" className={clsx(styles.chosen, styles.select)} aria-label={label}>
        {children}
        <ChevronIcon className={clsx(styles.chevron, isOpen && styles.open)} />
      </button>
    </Dropdown>
  );
}

/** What an open chat has, and keeps. */
export const SettledChoice = ({ children }: { readonly children: ReactNode }) => (
  <span className={styles.chosen}>{children}</span>
);
