import type { DropdownProps as KitDropdownProps } from 'antd';
import { useImperativeHandle, useState, type ReactNode, type Ref } from 'react';
import { DropdownOverlay } from './DropdownOverlay.tsx';
import { DropdownSheet } from './DropdownSheet.tsx';
import type { DropdownMenuItem } from './dropdown-menu-item.ts';
import { DropdownContext } from './use-dropdown-context.ts';
import { useNarrowWindow } from '../use-narrow-window.ts';

export type { DropdownMenuItem };

export interface DropdownHandle {
  readonly close: () => void;
}

export interface DropdownProps {
  readonly ref?: Ref<DropdownHandle>;
  /** The trigger. One that is no button by itself becomes one. */
  readonly children?: ReactNode;
  readonly menu: readonly DropdownMenuItem[];
  readonly placement?: KitDropdownProps['placement'];
  readonly trigger?: KitDropdownProps['trigger'];
  readonly open?: boolean;
  readonly onOpenChange?: (open: boolean) => void;
  readonly disabled?: boolean;
  readonly closeOnMenuItemClick?: boolean;
  readonly closeOnContentClick?: boolean;
  readonly customContent?: ReactNode;
  readonly customContentPosition?: 'top' | 'bottom';
  readonly iconSize?: number;
  readonly iconClassName?: string;
  readonly textClassName?: string;
  /** Class that sets the padding of each item. */
  readonly menuItemPadding?: string;
  readonly overlayClassName?: string;
  readonly desktopClassName?: string;
  readonly mobileClassName?: string;
  readonly menuClassName?: string;
  readonly menuRootClassName?: string;
  /** Draws nothing in the phone layout, and no check marks on the desktop. */
  readonly disableMobile?: boolean;
}

/** What the two layouts of the menu share. */
export interface DropdownLayoutProps extends DropdownProps {
  readonly isOpen: boolean;
  readonly requestOpen: (open: boolean) => void;
  readonly choose: (item: DropdownMenuItem) => void;
}

/** The menu of every page: an overlay beside its trigger, in a narrow window a sheet from the bottom. */
export function Dropdown(props: DropdownProps) {
  const { ref, open, onOpenChange, closeOnMenuItemClick = true } = props;
  const [isOwnOpen, setIsOwnOpen] = useState(false);
  const isNarrow = useNarrowWindow();

  const requestOpen = (wanted: boolean) => {
    setIsOwnOpen(wanted);
    onOpenChange?.(wanted);
  };
  const close = () => requestOpen(false);
  useImperativeHandle(ref, () => ({ close }));

  const choose = (item: DropdownMenuItem) => {
    if (item.disabled) return;
    item.onClick?.();
    if (item.autoClose ?? closeOnMenuItemClick) close();
  };

  if (isNarrow && props.disableMobile) return null;
  const Layout = isNarrow ? DropdownSheet : DropdownOverlay;
  return (
    <DropdownContext value={{ closeDropdown: close }}>
      <Layout {...props} isOpen={open ?? isOwnOpen} requestOpen={requestOpen} choose={choose} />
    </DropdownContext>
  );
}
