import { useState } from 'react';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';

interface FileTabs {
  readonly tabs: readonly WorkspaceFile[];
  readonly activePath?: string;
}

/** A file that is open already stays as it is. */
const withFiles = (tabs: readonly WorkspaceFile[], files: readonly WorkspaceFile[]) => [
  ...tabs,
  ...files.filter(({ path }) => !tabs.some((tab) => tab.path === path)),
];

/** The files that are open in one task. */
export function useFileTabs() {
  const [{ tabs, activePath }, setState] = useState<FileTabs>({ tabs: [] });
  return {
    tabs,
    activePath,
    active: tabs.find(({ path }) => path === activePath),
    select: (path: string) => setState((last) => ({ ...last, activePath: path })),
    open: (file: WorkspaceFile) => setState((last) => ({ tabs: withFiles(last.tabs, [file]), activePath: file.path })),
    /** A file that is being read stays open. */
    openBeside: (files: readonly WorkspaceFile[]) =>
      setState((last) => ({ tabs: withFiles(last.tabs, files), activePath: last.activePath ?? files.at(-1)?.path })),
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
