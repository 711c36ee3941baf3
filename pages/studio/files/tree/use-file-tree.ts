import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import type { TaskWorkspace } from '../task-workspace.ts';
import type { FileEntry } from './file-tree.ts';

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

/**
 * The folders of a task as far as they have been opened. They are read anew when they come into view, when the agent
 * begins or ends its work in them, and when the network is back.
 */
export function useFileTree(workspace: TaskWorkspace, isVisible: boolean, isAgentBusy: boolean) {
  const [state, setState] = useState(EMPTY);
  const latest = useRef(new Map<string, object>());
  const returns = useConnectionReturns();

  const load = useCallback(
    async (path: string) => {
      // Of two answers for one folder the later question counts.
      const question = {};
      latest.current.set(path, question);
      setState((last) => ({ ...last, loading: put(last.loading, path) }));
      const entries = await workspace.list(path).catch((error: unknown) => {
        console.error('Failed to load directory:', path, error);
      });
      if (latest.current.get(path) !== question) return;
      setState((last) => ({
        ...last,
        loading: drop(last.loading, path),
        failed: entries ? drop(last.failed, path) : put(last.failed, path),
        contents: new Map(last.contents).set(path, entries ?? []),
      }));
    },
    [workspace],
  );

  /** Open folders stay open. */
  const refresh = useEffectEvent(() => {
    for (const path of ['', ...state.open]) void load(path);
  });
  useEffect(() => {
    if (isVisible) refresh();
  }, [isVisible, isAgentBusy, workspace, returns]);

  const toggle = (path: string) => {
    // One that is only read again opens and closes as usual.
    if (state.loading.has(path) && !state.contents.has(path)) return;
    const isRetry = state.failed.has(path);
    if (state.open.has(path) && !isRetry) {
      setState((last) => ({ ...last, open: drop(last.open, path) }));
      return;
    }
    setState((last) => ({ ...last, open: put(last.open, path) }));
    if (isRetry || !state.contents.has(path)) void load(path);
  };
  return { ...state, toggle };
}
