import clsx from 'clsx';
import { useEffect, useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { findStudioMessage } from '#pages/chat/results/studio-message.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { moveByArrowKey } from '#pages/ui/tabs/move-by-arrow-key.ts';
import { scrollSideways } from '#pages/ui/scrolling/scroll-sideways.ts';
import type { StudioTabRow } from './studio-tabs.ts';
import styles from './StudioTabStrip.module.css';

interface StudioTabStripProps {
  /** Begins the ids of the tabs and of their contents. */
  readonly id: string;
  readonly tabs: readonly StudioTabRow[];
  readonly selected: StudioTab;
}

export function StudioTabStrip({ id, tabs, selected }: StudioTabStripProps) {
  const strip = useRef<HTMLDivElement>(null);
  const selectedRow = tabs.find(({ tab }) => tab === selected);
  const selectedTab = () => strip.current?.querySelector<HTMLElement>('[aria-selected="true"]');
  useEffect(() => {
    selectedTab()?.scrollIntoView({ inline: 'nearest', block: 'nearest' });
  }, [selected]);

  const close = () => {
    closeTab(tabs, selected);
    // The mark that had the focus is gone.
    requestAnimationFrame(() => selectedTab()?.focus());
  };
  return (
    <div ref={strip} className={clsx(styles.strip, tabs.length === 1 && styles.single)} onWheel={scrollSideways}>
      <div role="tablist" aria-label={t('kvd_window_name')} className={styles.tabs}>
        {tabs.map((row) => (
          <Tab key={row.tab} id={id} row={row} isSelected={row.tab === selected} />
        ))}
      </div>
      {selectedRow?.isClosable && <CloseMark row={selectedRow} onClick={close} />}
    </div>
  );
}

interface TabProps {
  readonly id: string;
  readonly row: StudioTabRow;
  readonly isSelected: boolean;
}

function Tab({ id, row: { tab, label, isClosable }, isSelected }: TabProps) {
  const name = useAppSelector(label);
  return (
    <button
      type="button"
      role="tab"
      id={`${id}${tab}`}
      aria-selected={isSelected}
      aria-controls={`${id}${tab}-content`}
      tabIndex={isSelected ? 0 : -1}
      className={clsx(styles.tab, isSelected && styles.selected, isSelected && isClosable && styles.closable)}
      onClick={() => !isSelected && appStore.dispatch(studioActions.setStudioSelectedKey(tab))}
      onKeyDown={moveByArrowKey}
    >
      {name}
    </button>
  );
}

/** Lies over the end of the selected tab: a tab itself may hold no button. */
function CloseMark({ row, onClick }: { readonly row: StudioTabRow; readonly onClick: () => void }) {
  const name = useAppSelector(row.label);
  return (
    <button type="button" className={styles.close} aria-label={t('close_tab', name)} onClick={onClick}>
      <SmallCloseIcon />
    </button>
  );
}

/** The last of the others is shown then; a panel that has nothing to show any more closes with it. */
function closeTab(tabs: readonly StudioTabRow[], closed: StudioTab): void {
  const { studio, history } = appStore.getState();
  const next = tabs.findLast(({ tab }) => tab !== closed)?.tab ?? StudioTab.default;
  appStore.dispatch(studioActions.setStudioTabs(studio.studioTabs.filter((tab) => tab !== closed)));
  appStore.dispatch(studioActions.setStudioSelectedKey(next));
  const isEmpty = next === StudioTab.default && !findStudioMessage(history.chatMessageHistory);
  if (isEmpty) appStore.dispatch(studioActions.closeStudio());
}
