import { type ReactNode, useRef } from 'react';
import { Dropdown, type DropdownHandle } from '#pages/ui/menus/Dropdown.tsx';
import styles from './PPTToolbar.module.css';
import { ToolbarButton } from './ToolbarButton.tsx';
import { useClosedFromSlide } from './use-closed-from-slide.ts';

interface ToolbarPanelProps {
  readonly tip: string;
  readonly icon: ReactNode;
  readonly disabled?: boolean;
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  readonly children: ReactNode;
}

/** A button with controls of its own below it. */
export function ToolbarPanel({ tip, icon, children, disabled, open, onOpenChange }: ToolbarPanelProps) {
  const dropdown = useRef<DropdownHandle>(null);
  useClosedFromSlide(() => dropdown.current?.close());
  return (
    <Dropdown
      ref={dropdown}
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
}
