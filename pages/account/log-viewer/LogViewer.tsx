import { useDeferredValue, useEffect, useMemo, useState } from 'react';
import type { LogEntry, LogFileInfo } from '#contract/bridge/log-viewer.ts';
import { LogEntryList } from './LogEntryList.tsx';
import { LogFileList } from './LogFileList.tsx';
import { LogToolbar, type LogLevelFilter } from './LogToolbar.tsx';
import styles from './LogViewer.module.css';

const MAX_LINES = 2000;

/** Shows the shell's own log files. */
export function LogViewer() {
  const [files, setFiles] = useState<readonly LogFileInfo[]>([]);
  const [selectedPath, setSelectedPath] = useState<string>();
  const { entries, isLoading, reload } = useLogEntries(selectedPath);
  const [level, setLevel] = useState<LogLevelFilter>('all');
  const [search, setSearch] = useState('');
  const [isAutoScrolling, setIsAutoScrolling] = useState(true);
  const wanted = useDeferredValue(search);

  const shown = useMemo(() => filterEntries(entries, level, wanted), [entries, level, wanted]);

  const loadFiles = async () => {
    try {
      const found = (await logViewerAPI.getFiles()) ?? [];
      setFiles(found);
      setSelectedPath((selected) => selected ?? found[0]?.path);
    } catch (error) {
      console.error('Failed to load log files:', error);
    }
  };
  useEffect(() => void loadFiles(), []);

  const refresh = () => {
    void loadFiles();
    reload();
  };

  return (
    <main className={styles.page}>
      <LogFileList files={files} selectedPath={selectedPath} onSelect={setSelectedPath} onRefresh={refresh} />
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
        <LogEntryList entries={entries} shown={shown} isLoading={isLoading} isAutoScrolling={isAutoScrolling} />
      </section>
    </main>
  );
}

function useLogEntries(path: string | undefined) {
  const [entries, setEntries] = useState<readonly LogEntry[]>([]);
  const [isLoading, setIsLoading] = useState(false);
  const [readings, setReadings] = useState(0);

  useEffect(() => {
    if (!path) return;
    let isOutdated = false;
    const load = async () => {
      setIsLoading(true);
      try {
        const found = await logViewerAPI.getContent(path, MAX_LINES);
        if (!isOutdated) setEntries(found ?? []);
      } catch (error) {
        console.error('Failed to load log content:', error);
      }
      if (!isOutdated) setIsLoading(false);
    };
    void load();
    return () => {
      isOutdated = true;
    };
  }, [path, readings]);

  return { entries, isLoading, reload: () => setReadings(readings + 1) };
}

function filterEntries(entries: readonly LogEntry[], level: LogLevelFilter, search: string): readonly LogEntry[] {
  const text = search.toLowerCase();
  return entries.filter(
    (entry) => (level === 'all' || entry.level === level) && entry.message.toLowerCase().includes(text),
  );
}
