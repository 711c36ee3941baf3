import { useDeferredValue, useMemo, useState } from 'react';
import type { LogEntry } from '#contract/bridge/log-viewer.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { LogEntryList } from './LogEntryList.tsx';
import { LogFileList } from './LogFileList.tsx';
import { LogToolbar, type LogLevelFilter } from './LogToolbar.tsx';
import styles from './LogViewer.module.css';

const MAX_LINES = 2000;

const NONE: readonly LogEntry[] = [];

/** Shows the shell's own log files. */
export function LogViewer() {
  const files = useLoaded(() => logViewerAPI.getFiles(), []);
  const [chosenPath, setChosenPath] = useState<string>();
  const path = chosenPath ?? files.data?.[0]?.path;
  const log = useLoaded(async () => (path ? logViewerAPI.getContent(path, MAX_LINES) : NONE), [path]);
  const entries = log.data ?? NONE;
  const [level, setLevel] = useState<LogLevelFilter>('all');
  const [search, setSearch] = useState('');
  const [isAutoScrolling, setIsAutoScrolling] = useState(true);
  const wanted = useDeferredValue(search);
  const shown = useMemo(() => filterEntries(entries, level, wanted), [entries, level, wanted]);

  const refresh = () => {
    files.reload();
    log.reload();
  };
  return (
    <main className={styles.page}>
      <LogFileList files={files} selectedPath={path} onSelect={setChosenPath} onRefresh={refresh} />
      <section className={styles.content}>
        <LogToolbar
          level={level}
          onLevelChange={setLevel}
          search={search}
          onSearchChange={setSearch}
          isAutoScrolling={isAutoScrolling}
          onAutoScrollChange={setIsAutoScrolling}
          shownCount={shown.length}
          count={entries.length}
        />
        {log.state === 'failed' ? (
          <LoadFailure onRetry={log.reload} />
        ) : (
          <LogEntryList
            entries={entries}
            shown={shown}
            isLoading={log.state === 'loading' || files.state === 'loading'}
            isAutoScrolling={isAutoScrolling}
          />
        )}
      </section>
    </main>
  );
}

function filterEntries(entries: readonly LogEntry[], level: LogLevelFilter, search: string): readonly LogEntry[] {
  const text = search.toLowerCase();
  return entries.filter(
    (entry) => (level === 'all' || entry.level === level) && entry.message.toLowerCase().includes(text),
  );
}
