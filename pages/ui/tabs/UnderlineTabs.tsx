import clsx from 'clsx';
import { useId, useLayoutEffect, useRef, useState, type CSSProperties, type ReactNode } from 'react';
import { moveByArrowKey } from './move-by-arrow-key.ts';
import styles from './UnderlineTabs.module.css';

export interface UnderlineTab {
  readonly key: string;
  readonly label: ReactNode;
  readonly children?: ReactNode;
}

export interface UnderlineTabsProps {
  readonly items: readonly UnderlineTab[];
  readonly activeKey?: string;
  readonly onChange?: (key: string) => void;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly tabBarExtraContent?: ReactNode;
  readonly headerClassName?: string;
  readonly headerItemClassName?: string;
  readonly showBorderLine?: boolean;
  readonly broderLineClassName?: string;
  readonly contentClassName?: string;
  readonly panelClassName?: string;
  readonly wrapperClassName?: string;
}

/** Text tabs with a sliding underline. The owner holds the active key; only its panel is drawn. */
export function UnderlineTabs(props: UnderlineTabsProps) {
  const { items, activeKey, onChange } = props;
  const row = useRef<HTMLDivElement>(null);
  const [underline, setUnderline] = useState<CSSProperties>();
  const id = useId();
  const active = items.find((item) => item.key === activeKey);

  useLayoutEffect(() => {
    const tab = [...(row.current?.children ?? [])].find((child) => child.getAttribute('data-key') === activeKey);
    if (!(tab instanceof HTMLElement)) return;
    row.current?.scrollTo({ left: tab.offsetLeft });
    setUnderline({ left: tab.offsetLeft + tab.offsetWidth / 4, width: tab.offsetWidth / 2 });
  }, [activeKey, items]);

  return (
    <div className={props.wrapperClassName} style={props.style}>
      <div className={clsx(styles.header, props.headerClassName)}>
        <div ref={row} role="tablist" className={clsx(styles.row, props.className)}>
          {items.map(({ key, label }) => {
            const isActive = key === activeKey;
            return (
              <button
                key={key}
                type="button"
                role="tab"
                id={`${id}${key}`}
                data-key={key}
                aria-selected={isActive}
                aria-controls={isActive ? `${id}panel` : undefined}
                tabIndex={isActive || !active ? 0 : -1}
                className={clsx('mobile-tab', styles.tab, isActive && styles.active, props.headerItemClassName, {
                  'mobile-tab-active': isActive,
                })}
                onClick={() => onChange?.(key)}
                onKeyDown={moveByArrowKey}
              >
                {label}
              </button>
            );
          })}
          {underline && (
            <div role="presentation" className={clsx('mobile-tab-underline', styles.underline)} style={underline} />
          )}
        </div>
        {props.tabBarExtraContent && <div className={styles.extra}>{props.tabBarExtraContent}</div>}
        {props.showBorderLine && <div className={clsx(styles.line, props.broderLineClassName)} />}
      </div>
      <div className={clsx('tabs-content', props.contentClassName)}>
        {active && (
          <div
            key={active.key}
            role="tabpanel"
            id={`${id}panel`}
            aria-labelledby={`${id}${active.key}`}
            className={clsx('tab-panel', styles.panel, props.panelClassName)}
          >
            {active.children}
          </div>
        )}
      </div>
    </div>
  );
}
