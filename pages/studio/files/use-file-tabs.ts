import { useState } from 'react';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';

interface FileTabs {
  readonly tabs: readonly WorkspaceFile[];
  readonly activePath?: string;
}

/** The files that are open in one task. */
export function useFileTabs() {
  const [{ tabs, activePath }, setState] = useState<FileTabs>({ tabs: [] });
  return {
    tabs,
    activePath,
    active: tabs.find(({ path }) => path === activePath),
    select: (path: string) => setState((last) => ({ ...last, activePath: path })),
    /** A file that is open already stays as it is. */
    open: (...files: readonly WorkspaceFile[]) =>
      setState((last) => ({
        tabs: [...last.tabs, ...files.filter(({ path }) => !last.tabs.some((tab) => tab.path === path))],
        activePath: files.at(-1)?.path ?? last.activePath,
      })),
    /** In place of the active tab comes the next one, or the one before. */
    close: (path: string) =>
      setState((last) => {
        const index = last.tabs.findIndex((tab) => tab.path === path);
        const rest = last.tabs.filter((tab) => tab.path !== path);
        const next = rest[Math.min(index, rest.length - 1)]?.path;
        return { tabs: rest, activePath: last.activePath === path ? next : last.activePath };
      }),
  };
}
