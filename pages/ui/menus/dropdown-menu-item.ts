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
  /** The item puts other items in the place of these, or brings the former ones back: arrow keys choose it, too. */
  readonly turnsPage?: 'on' | 'back';
  /** Marks the current choice. */
  readonly active?: boolean;
  readonly className?: string;
  /** The items of a group or of a sub-menu. */
  readonly children?: readonly DropdownMenuItem[];
}

/** The key of an item in a list; items inside another one carry its key before theirs. */
export function itemKey(item: DropdownMenuItem, index: number, parent?: string): string {
  const key = item.key ?? `menu_item_${index}`;
  return parent === undefined ? key : `${parent}/${key}`;
}

export function findItem(
  items: readonly DropdownMenuItem[],
  wanted: string,
  parent?: string,
): DropdownMenuItem | undefined {
  for (const [index, item] of items.entries()) {
    const key = itemKey(item, index, parent);
    const found = key === wanted ? item : findItem(item.children ?? [], wanted, key);
    if (found) return found;
  }
  return undefined;
}
