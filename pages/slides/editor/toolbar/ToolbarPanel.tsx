import type { ReactNode } from 'react';
import { Dropdown } from '#pages/ui/Dropdown.tsx';
import styles from './PPTToolbar.module.css';
import { ToolbarButton } from './ToolbarButton.tsx';

interface ToolbarPanelProps {
  readonly tip: string;
  readonly icon: ReactNode;
  readonly disabled?: boolean;
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  readonly children: ReactNode;
}

/** A button with controls of its own below it. */
export const ToolbarPanel = ({ tip, icon, children, disabled, open, onOpenChange }: ToolbarPanelProps) => (
  <Dropdown
    menu={[]}
    disabled={disabled}
    open={open}
    onOpenChange={onOpenChange}
    closeOnContentClick={false}
    customContent={<div className={styles.panel}>{children}</div>}
  >
    <ToolbarButton tip={tip} icon={icon} disabled={disabled} />
  </Dropdown>
);
