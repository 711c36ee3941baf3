import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useFileMoment } from '#pages/chat/results/use-file-moment.ts';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import type { TaskWorkspace } from '../task-workspace.ts';
import { type FileEntry, parentOf } from './file-tree.ts';

interface TreeState {
  readonly contents: ReadonlyMap<string, readonly FileEntry[]>;
  readonly open: ReadonlySet<string>;
  readonly loading: ReadonlySet<string>;
  /** Folders that could not be read. */
  readonly failed: ReadonlySet<string>;
}

const EMPTY: TreeState = { contents: new Map(), open: new Set(), loading: new Set(), failed: new Set() };

const put = (set: ReadonlySet<string>, path: string) => new Set(set).add(path);
const drop = (set: ReadonlySet<string>, path: string) => new Set([...set].filter((other) => other !== path));

interface FileTreeOptions {
  readonly workspace: TaskWorkspace;
  readonly isVisible: boolean;
  readonly isAgentBusy: boolean;
  /** A file that something else on the page has led to; another record each time. */
  readonly wanted?: { readonly path: string };
}

/**
 * The folders of a task as far as they have been opened. They are read anew when they come into view, whenever their files
 * may have changed, and when the network is back.
 */
export function useFileTree({ workspace, isVisible, isAgentBusy, wanted }: FileTreeOptions) {
  const [state, setState] = useState(EMPTY);
  /** The folders that are being read, each with whether it may have changed since that began. */
  const underway = useRef(new Map<string, boolean>());
  const returns = useConnectionReturns();
  const moment = useFileMoment();

  const load = useCallback(
    async function read(path: string): Promise<void> {
      // Steps of the agent can end faster than a large folder is read: each answer is shown, then comes the next question.
      if (underway.current.has(path)) return void underway.current.set(path, true);
      underway.current.set(path, false);
      // What is only read again stays as it is meanwhile.
      setState((last) => (last.contents.has(path) ? last : { ...last, loading: put(last.loading, path) }));
      const entries = await workspace.list(path).catch((error: unknown) => {
        console.error('Failed to load directory:', path, error);
      });
      const hasChanged = underway.current.get(path);
      underway.current.delete(path);
      setState((last) => {
        const isKnown = last.contents.has(path) && !last.failed.has(path);
        // A folder of this machine is gone; the service is only out of reach.
        if (!entries && isKnown && !workspace.folder) return last;
        return {
          ...last,
          loading: drop(last.loading, path),
          failed: entries ? drop(last.failed, path) : put(last.failed, path),
          contents: new Map(last.contents).set(path, entries ?? []),
        };
      });
      if (hasChanged) await read(path);
    },
    [workspace],
  );

  /** Open folders stay open. */
  const refresh = useEffectEvent(() => {
    const isListed = (path: string) =>
      state.contents.get(parentOf(path))?.some((entry) => entry.path === path && entry.isFolder);
    for (const path of ['', ...[...state.open].filter(isListed)]) void load(path);
  });
  useEffect(() => {
    if (isVisible) refresh();
  }, [isVisible, isAgentBusy, workspace, returns, moment]);

  const toggle = (path: string) => {
    if (state.loading.has(path)) return;
    const isRetry = state.failed.has(path);
    if (state.open.has(path) && !isRetry) {
      setState((last) => ({ ...last, open: drop(last.open, path) }));
      return;
    }
    setState((last) => ({ ...last, open: put(last.open, path) }));
    if (isRetry || !state.contents.has(path)) void load(path);
  };
  /** Opens the folders in which a file lies. */
  const reveal = useEffectEvent((path: string) => {
    const parents: string[] = [];
    for (let folder = parentOf(path); folder; folder = parentOf(folder)) parents.push(folder);
    setState((last) => ({ ...last, open: new Set([...last.open, ...parents]) }));
    for (const folder of parents) if (!state.contents.has(folder) || state.failed.has(folder)) void load(folder);
  });
  useEffect(() => {
    if (wanted) reveal(wanted.path);
  }, [wanted]);

  return { ...state, toggle };
}
