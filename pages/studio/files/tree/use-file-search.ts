import { useEffect, useState } from 'react';
import type { TaskWorkspace } from '../task-workspace.ts';
import { type FolderContents, treeOfFound } from './file-tree.ts';

const TYPING_PAUSE_MS = 300;

/** What is found for a text, once the user has stopped typing; nothing while there is no text or no answer yet. */
export function useFileSearch(workspace: TaskWorkspace, text: string): FolderContents | undefined {
  const [answer, setAnswer] = useState<{ readonly text: string; readonly found: FolderContents }>();
  useEffect(() => {
    if (!text) return undefined;
    let isLate = false;
    const search = async () => {
      const found = await workspace.search(text).catch((error: unknown) => {
        console.error('Search failed:', error);
        return [];
      });
      if (!isLate) setAnswer({ text, found: treeOfFound(found) });
    };
    const timer = setTimeout(() => void search(), TYPING_PAUSE_MS);
    return () => {
      isLate = true;
      clearTimeout(timer);
    };
  }, [workspace, text]);
  return answer && answer.text === text ? answer.found : undefined;
}
