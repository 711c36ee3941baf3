import clsx from 'clsx';
import { memo, useEffect, useRef } from 'react';
import type { LogEntry } from '#contract/bridge/log-viewer.ts';
import { t } from '#pages/base/translate.ts';
import styles from './LogViewer.module.css';

interface LogEntryListProps {
  readonly entries: readonly LogEntry[];
  /** Those that pass the filters. */
  readonly shown: readonly LogEntry[];
  readonly isLoading: boolean;
  readonly isAutoScrolling: boolean;
}

export function LogEntryList({ entries, shown, isLoading, isAutoScrolling }: LogEntryListProps) {
  const list = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (isAutoScrolling && !isLoading && entries.length > 0) list.current?.scrollTo({ top: list.current.scrollHeight });
  }, [entries, isAutoScrolling, isLoading]);

  const notice = noticeFor(entries.length, shown.length, isLoading);
  return (
    // A list that scrolls must be reachable by keyboard.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
    <div ref={list} className={styles.entries} tabIndex={0} role="log" aria-live="off" aria-busy={isLoading}>
      {notice ? <p className={styles.empty}>{notice}</p> : <LogEntries entries={shown} />}
    </div>
  );
}

function noticeFor(count: number, shownCount: number, isLoading: boolean): string | undefined {
  if (isLoading) return t('loading');
  if (count === 0) return t('no_log_entries');
  return shownCount === 0 ? t('no_matching_log_entries') : undefined;
}

const LEVEL_STYLES: Readonly<Record<string, string | undefined>> = {
  error: styles.error,
  warn: styles.warn,
  info: styles.info,
  debug: styles.debug,
};

const LogEntries = memo(function LogEntries({ entries }: { readonly entries: readonly LogEntry[] }) {
  return entries.map(({ timestamp, level, message }, index) => (
    <div key={index} className={clsx(styles.entry, LEVEL_STYLES[level])}>
      {timestamp && <time>{timestamp}</time>}
      <span className={styles.levelName}>[{level.toUpperCase()}]</span>
      <span className={styles.message}>{message}</span>
    </div>
  ));
});
