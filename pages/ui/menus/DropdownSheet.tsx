import clsx from 'clsx';
import { useEffect, useEffectEvent, useId, useRef, type KeyboardEvent, type TouchEvent } from 'react';
import { createPortal } from 'react-dom';
import { ThemeCheckIcon } from '#pages/icons/theme-icons.tsx';
import type { DropdownLayoutProps } from './Dropdown.tsx';
import { DragHandle } from '../dialogs/DragHandle.tsx';
import { itemKey, type DropdownMenuItem } from './dropdown-menu-item.ts';
import { useLayer } from '../dialogs/LayerProvider.tsx';
import { holdOpenMenu } from './open-menus.ts';
import { useFocusTrap } from '../dialogs/use-focus-trap.ts';
import { useMenuTrigger } from './use-menu-trigger.ts';
import styles from './DropdownSheet.module.css';

/** Downward way of a finger on the handle that closes the sheet, in pixels. */
const SWIPE = 10;

/** The menu of the phone layout: a sheet from the bottom with a card per item. */
export function DropdownSheet(props: DropdownLayoutProps) {
  const { isOpen, requestOpen, disabled } = props;
  const id = useId();
  const box = useRef<HTMLDivElement>(null);
  useMenuTrigger(box, isOpen, disabled);
  const open = () => !disabled && requestOpen(true);
  const triggerProps = {
    onClick: open,
    // A trigger that is a button by itself turns the key into a click.
    onKeyDown: (event: KeyboardEvent) => {
      if (event.target === box.current && (event.key === 'Enter' || event.key === ' ')) open();
    },
  };
  return (
    <div className={props.mobileClassName}>
      <div ref={box} id={id} className={styles.trigger} {...triggerProps}>
        {props.children}
      </div>
      {isOpen && <Sheet {...props} labelledBy={id} />}
    </div>
  );
}

function Sheet(props: DropdownLayoutProps & { readonly labelledBy: string }) {
  const { menu, choose, requestOpen, customContent, customContentPosition = 'top' } = props;
  const frame = useRef<HTMLDivElement>(null);
  const close = () => requestOpen(false);
  const focusTrap = useFocusTrap(frame, true, close);
  const zIndex = useLayer('sheet');
  const closeForOthers = useEffectEvent(close);
  useEffect(() => holdOpenMenu({ find: () => (frame.current ? [frame.current] : []), close: closeForOthers }), []);
  const closeOnPress = props.closeOnContentClick && (props.closeOnMenuItemClick ?? true);

  return createPortal(
    <div ref={frame} aria-labelledby={props.labelledBy} className={styles.layer} style={{ zIndex }} {...focusTrap}>
      <div role="presentation" className={styles.mask} onClick={close} />
      <div
        role="presentation"
        className={styles.sheet}
        // A choice is made first.
        onClick={closeOnPress ? () => setTimeout(close, 100) : undefined}
      >
        <SwipeHandle onSwipeDown={close} />
        {customContentPosition === 'top' && customContent}
        <div className={styles.cards}>
          <SheetItems items={menu} choose={choose} />
        </div>
        {customContentPosition === 'bottom' && customContent}
      </div>
    </div>,
    document.body,
  );
}

function SwipeHandle({ onSwipeDown }: { readonly onSwipeDown: () => void }) {
  const start = (event: TouchEvent) => {
    const touch = event.changedTouches[0];
    if (!touch || event.changedTouches.length !== 1) return;
    const listening = new AbortController();
    const end = (ended: globalThis.TouchEvent) => {
      listening.abort();
      if ((ended.changedTouches[0]?.pageY ?? 0) - touch.pageY > SWIPE) onSwipeDown();
    };
    document.addEventListener('touchend', end, { signal: listening.signal });
    document.addEventListener('contextmenu', () => listening.abort(), { signal: listening.signal });
  };
  return <DragHandle onTouchStart={start} />;
}

interface SheetItemsProps {
  readonly items: readonly DropdownMenuItem[];
  readonly choose: (item: DropdownMenuItem) => void;
}

function SheetItems({ items, choose }: SheetItemsProps) {
  return items.map((item, index) => {
    const key = itemKey(item, index);
    if (item.type === 'divider') return <hr key={key} className={clsx(styles.divider, item.className)} />;
    if (!item.children) return <SheetCard key={key} item={item} choose={choose} />;
    return (
      <div key={key} className={clsx(styles.cards, item.type !== 'group' && styles.subMenu)}>
        <div className={styles.groupTitle}>{item.label}</div>
        <SheetItems items={item.children} choose={choose} />
      </div>
    );
  });
}

function SheetCard({ item, choose }: { readonly item: DropdownMenuItem; readonly choose: SheetItemsProps['choose'] }) {
  const isRed = item.type === 'warning' || item.type === 'hoverRed';
  return (
    <button
      type="button"
      aria-disabled={item.disabled}
      className={clsx(styles.card, isRed && styles.red, item.disabled && styles.disabled, item.className)}
      onClick={() => choose(item)}
    >
      {item.icon && <span className={styles.icon}>{item.icon}</span>}
      <span className={styles.label}>{item.label}</span>
      {item.active && <ThemeCheckIcon />}
    </button>
  );
}
