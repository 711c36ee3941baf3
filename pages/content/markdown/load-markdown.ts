import { LazyLibrary } from '../lazy-library.ts';

/** The markdown renderer comes with the first text, or earlier when the page is idle. */
export const markdownLibrary = new LazyLibrary(() => import('./MessageText.tsx'));

/** Fetches the renderer ahead of the first answer. */
export function loadMarkdown(): void {
  void markdownLibrary.load();
}
