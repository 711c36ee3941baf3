import type { ReactNode } from 'react';

export interface DropdownMenuItem {
  readonly key?: string;
  readonly type?: 'group' | 'divider' | 'warning' | 'hoverRed';
  readonly label?: ReactNode;
  readonly icon?: ReactNode;
  readonly onClick?: () => void;
  readonly disabled?: boolean;
  /** Whether choosing this item closes the menu; the menu decides where it is absent. */
  readonly autoClose?: boolean;
  /** Marks the current choice. */
  readonly active?: boolean;
  readonly className?: string;
  /** The items of a group or of a sub-menu. */
  readonly children?: readonly DropdownMenuItem[];
}

export function itemKey(item: DropdownMenuItem, index: number): string {
  return item.key ?? `menu_item_${index}`;
}
