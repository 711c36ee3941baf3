import clsx from 'clsx';
import { useEffect, useRef } from 'react';
import type { TabInfo } from '#contract/bridge/tabs.ts';
import { t } from '#pages/base/translate.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import styles from './TabStrip.module.css';

interface TabStripItemProps {
  readonly tab: TabInfo;
  readonly isActive: boolean;
  /** Its agent waits for an answer. */
  readonly needsAttention: boolean;
  /** The last tab stays. */
  readonly canClose: boolean;
  readonly onActivate: () => void;
}

export function TabStripItem({ tab, isActive, needsAttention, canClose, onActivate }: TabStripItemProps) {
  const item = useRef<HTMLLIElement>(null);
  useEffect(() => {
    if (!isActive) return undefined;
    const show = () => item.current?.scrollIntoView({ inline: 'nearest' });
    show();
    addEventListener('resize', show);
    return () => removeEventListener('resize', show);
  }, [isActive]);

  return (
    <li ref={item} className={clsx(styles.tab, isActive && styles.active)}>
      <button
        type="button"
        dir="auto"
        className={styles.title}
        title={tab.title}
        aria-current={isActive ? 'page' : undefined}
        onClick={() => !isActive && onActivate()}
      >
        {/* The direction follows the title alone. */}
        {needsAttention && <bdi className={styles.attention}>{t('needs_attention')}</bdi>}
        {tab.title}
      </button>
      {canClose && (
        <button
          type="button"
          className={styles.close}
          aria-label={t('close_tab', tab.title)}
          onClick={() => void tabAPI.closeTab(tab.id)}
        >
          <SmallCloseIcon />
        </button>
      )}
    </li>
  );
}
