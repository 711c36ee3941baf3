import clsx from 'clsx';
import { useState, type CSSProperties, type ReactNode } from 'react';
import { CloseIconButton } from '../buttons/CloseIconButton.tsx';
import { CustomModal, type CustomModalProps } from './CustomModal.tsx';
import styles from './TwoColumnSettingsModal.module.css';

export interface TwoColumnMenuItem {
  readonly key: string;
  /** Names the entry, and heads the pane while the tab is active. */
  readonly label: ReactNode;
  readonly icon?: ReactNode;
  readonly content: ReactNode;
}

interface MenuLook {
  readonly menuItemClassName?: string;
  readonly menuItemStyle?: CSSProperties;
  readonly activeMenuItemClassName?: string;
  readonly activeMenuItemStyle?: CSSProperties;
}

type FrameProps = Omit<CustomModalProps, 'className' | 'paddingClassName' | 'closeBtn' | 'showCloseBtn' | 'children'>;

export interface TwoColumnSettingsModalProps extends FrameProps, MenuLook {
  readonly menuItems: readonly TwoColumnMenuItem[];
  /** The tab that each opening begins with, the first one where it is absent. A change leads to the named tab. */
  readonly defaultActiveKey?: string;
  readonly onMenuChange?: (key: string) => void;
  /** Changes the tab, or first asks whoever would lose what they typed. */
  readonly leaveTab?: (change: () => void) => void;
  readonly hideSidebarTitle?: boolean;
  readonly hideContentHeader?: boolean;
  readonly additionalTitle?: ReactNode;
  readonly additionalMenuItems?: readonly TwoColumnMenuItem[];
  readonly sidebarWidth?: number | string;
  readonly containerClassName?: string;
  readonly containerStyle?: CSSProperties;
  readonly sidebarClassName?: string;
  readonly sidebarStyle?: CSSProperties;
  readonly contentClassName?: string;
  readonly contentStyle?: CSSProperties;
  readonly contentHeaderClassName?: string;
  readonly contentHeaderStyle?: CSSProperties;
  readonly contentBodyClassName?: string;
  readonly contentBodyStyle?: CSSProperties;
}

/** A dialog with its tabs on the left. Only the active tab is drawn: what its content keeps ends with a change of tab. */
export function TwoColumnSettingsModal(props: TwoColumnSettingsModalProps) {
  const { open, onCancel, title, width = 900, menuItems, additionalMenuItems = [], sidebarWidth } = props;
  const [activeKey, setActiveKey] = useActiveKey(open, props.defaultActiveKey ?? menuItems[0]?.key);
  const active = [...menuItems, ...additionalMenuItems].find(({ key }) => key === activeKey);

  const { leaveTab = (change) => change() } = props;
  const pick = (key: string) =>
    leaveTab(() => {
      setActiveKey(key);
      props.onMenuChange?.(key);
    });

  return (
    <CustomModal
      {...props}
      title={undefined}
      label={props.label ?? (typeof title === 'string' ? title : undefined)}
      width={width}
      className={styles.frame}
      paddingClassName={styles.unpadded}
    >
      <div className={clsx(styles.columns, props.containerClassName)} style={props.containerStyle}>
        <nav
          className={clsx(styles.sidebar, props.sidebarClassName)}
          style={{ ...props.sidebarStyle, ...(sidebarWidth !== undefined && { width: sidebarWidth }) }}
        >
          {!props.hideSidebarTitle && title && <div className={styles.title}>{title}</div>}
          <Menu {...props} items={menuItems} activeKey={activeKey} onPick={pick} />
          {props.additionalTitle && <div className={styles.additionalTitle}>{props.additionalTitle}</div>}
          {additionalMenuItems.length > 0 && (
            <Menu {...props} items={additionalMenuItems} activeKey={activeKey} onPick={pick} />
          )}
        </nav>
        <div className={clsx(styles.pane, props.contentClassName)} style={props.contentStyle}>
          {!props.hideContentHeader && (
            <header className={clsx(styles.header, props.contentHeaderClassName)} style={props.contentHeaderStyle}>
              <h2>{active?.label}</h2>
              <CloseIconButton onClick={() => onCancel?.()} />
            </header>
          )}
          <div
            key={active?.key}
            className={clsx(styles.body, props.contentBodyClassName)}
            style={props.contentBodyStyle}
          >
            {active?.content}
          </div>
        </div>
      </div>
    </CustomModal>
  );
}

function useActiveKey(isOpen: boolean, startKey: string | undefined) {
  const [activeKey, setActiveKey] = useState(startKey);
  const [last, setLast] = useState({ isOpen, startKey });
  if (last.isOpen !== isOpen || last.startKey !== startKey) {
    setLast({ isOpen, startKey });
    // A closing dialog keeps its tab until it has faded out.
    if (isOpen) setActiveKey(startKey);
  }
  return [activeKey, setActiveKey] as const;
}

interface MenuProps extends MenuLook {
  readonly items: readonly TwoColumnMenuItem[];
  readonly activeKey?: string;
  readonly onPick: (key: string) => void;
}

function Menu({ items, activeKey, onPick, ...look }: MenuProps) {
  return (
    <ul className={styles.menu}>
      {items.map(({ key, icon, label }) => {
        const isActive = key === activeKey;
        return (
          <li key={key}>
            <button
              type="button"
              aria-current={isActive || undefined}
              className={clsx(styles.item, look.menuItemClassName, isActive && look.activeMenuItemClassName)}
              style={{ ...look.menuItemStyle, ...(isActive && look.activeMenuItemStyle) }}
              onClick={() => onPick(key)}
            >
              {icon}
              <span className={styles.label}>{label}</span>
            </button>
          </li>
        );
      })}
    </ul>
  );
}
