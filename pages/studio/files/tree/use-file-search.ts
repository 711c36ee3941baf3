import { useEffect, useState } from 'react';
import type { TaskWorkspace } from '../task-workspace.ts';
import { type FolderContents, treeOfFound } from './file-tree.ts';

const TYPING_PAUSE_MS = 300;

interface FileSearch {
  readonly found?: FolderContents;
  readonly quiet?: ReadonlySet<string>;
  readonly hasFailed?: boolean;
}

/** What is found for a text, once the user has stopped typing; nothing while there is no text or no answer yet. */
export function useFileSearch(workspace: TaskWorkspace, text: string): FileSearch {
  const [answer, setAnswer] = useState<FileSearch & { readonly text: string }>();
  useEffect(() => {
    if (!text) return undefined;
    let isLate = false;
    const search = async () => {
      const found = await workspace.search(text).catch((error: unknown) => {
        console.error('Search failed:', error);
      });
      if (isLate) return;
      setAnswer(
        found ? { text, found: treeOfFound(found.files), quiet: new Set(found.quiet) } : { text, hasFailed: true },
      );
    };
    const timer = setTimeout(() => void search(), TYPING_PAUSE_MS);
    return () => {
      isLate = true;
      clearTimeout(timer);
    };
  }, [workspace, text]);
  return answer?.text === text ? answer : {};
}
