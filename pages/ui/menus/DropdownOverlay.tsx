import { Dropdown as KitDropdown, type MenuProps } from 'antd';
import clsx from 'clsx';
import { useEffect, useEffectEvent, type MouseEvent } from 'react';
import { ThemeCheckIcon } from '#pages/icons/theme-icons.tsx';
import type { DropdownLayoutProps } from './Dropdown.tsx';
import { itemKey, type DropdownMenuItem } from './dropdown-menu-item.ts';
import { holdOpenMenu } from './open-menus.ts';
import { useMenuKeys } from './use-menu-keys.ts';
import styles from './DropdownOverlay.module.css';
import './DropdownOverlay.css';

/** Each menu has it, also those that open beside their item. */
const SUB_MENU = 'quenlo-dropdown-root-sub-menu';
const findMenus = () => document.querySelectorAll(`.${styles.overlay}, .${SUB_MENU}`);

type KitItem = NonNullable<MenuProps['items']>[number];

/** The menu beside its trigger. */
export function DropdownOverlay(props: DropdownLayoutProps) {
  const { menu, isOpen, requestOpen, customContent, customContentPosition = 'top' } = props;
  const { pick, triggerProps, overlayProps } = useMenuKeys(props);
  const close = useEffectEvent(() => requestOpen(false));
  useEffect(() => (isOpen ? holdOpenMenu({ find: findMenus, close }) : undefined), [isOpen]);

  const handleContentClick = (event: MouseEvent) => {
    event.stopPropagation();
    if (props.closeOnContentClick) requestOpen(false);
  };
  const content = customContent && (
    <div role="presentation" onClick={handleContentClick}>
      {customContent}
    </div>
  );

  return (
    <KitDropdown
      menu={{
        items: menu.map((item, index) => kitItem(item, index, props)),
        onClick: ({ key, domEvent }) => {
          // The trigger gets the focus, but not the key that chose: it would open the menu again.
          domEvent.preventDefault();
          pick(key);
        },
        rootClassName: clsx(SUB_MENU, props.menuRootClassName),
        className: clsx('quenlo-dropdown-sub-menu', props.menuClassName),
        motion: {},
      }}
      // Menus and sub-menus are in their place at once. One that flies in moves away under the pointer: a click misses its
      // item, and the sub-menu that has just opened closes again.
      transitionName=""
      trigger={props.trigger ?? ['click']}
      disabled={props.disabled}
      placement={props.placement ?? 'bottomRight'}
      open={isOpen}
      // The choice of an item closes the menu by the item's own rule.
      onOpenChange={(open, { source }) => source === 'trigger' && requestOpen(open)}
      classNames={{ root: clsx('quenlo-dropdown', props.overlayClassName, menu.length > 1 && 'more-items') }}
      popupRender={(list) => (
        <div role="presentation" className={styles.overlay} {...overlayProps}>
          {customContentPosition === 'top' && content}
          {list}
          {customContentPosition === 'bottom' && content}
        </div>
      )}
    >
      <div className={clsx('quenlo-dropdown', styles.trigger, props.desktopClassName)} {...triggerProps}>
        {props.children}
      </div>
    </KitDropdown>
  );
}

function kitItem(item: DropdownMenuItem, index: number, menu: DropdownLayoutProps): KitItem {
  const key = itemKey(item, index);
  if (item.type === 'divider') return { key, type: 'divider', className: item.className };
  const label = <ItemRow item={item} menu={menu} />;
  const children = item.children?.map((child, at) => kitChild(child, at, key));
  if (item.type === 'group') return { key, type: 'group', label, children };
  return children ? { key, label, children, disabled: item.disabled } : { key, label, disabled: item.disabled };
}

/** Items of groups and sub-menus keep the plain look of the control library. */
function kitChild(item: DropdownMenuItem, index: number, parent: string): KitItem {
  const key = itemKey(item, index, parent);
  if (item.type === 'divider') return { key, type: 'divider', className: item.className };
  const { label, icon, disabled, className } = item;
  const children = item.children?.map((child, at) => kitChild(child, at, key));
  return { key, label, icon, disabled, className, ...(children && { children }) };
}

function ItemRow({ item, menu }: { readonly item: DropdownMenuItem; readonly menu: DropdownLayoutProps }) {
  const { iconSize = 28 } = menu;
  return (
    <div
      data-turns-page={item.turnsPage}
      className={clsx(
        'trelvo-menu-item',
        styles.item,
        menu.menuItemPadding ?? styles.padded,
        item.type === 'warning' && styles.warning,
        item.type === 'hoverRed' && styles.hoverRed,
        item.disabled && styles.disabled,
        item.className,
      )}
    >
      {item.icon && (
        <span className={clsx(styles.icon, menu.iconClassName)} style={{ width: iconSize, height: iconSize }}>
          {item.icon}
        </span>
      )}
      <span className={clsx(styles.label, menu.textClassName)}>{item.label}</span>
      {item.active && !menu.disableMobile && <ThemeCheckIcon />}
    </div>
  );
}
