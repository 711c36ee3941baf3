import { isQuickInput } from './page-paths.ts';

/** What would be lost with the page. */
const held = new Set<symbol>();

/**
 * The page holds work that would be lost with it. Until the answer is called, the shell asks before the page is loaded
 * again or its tab closes. The quick-input window is only hidden, and must not keep the application from ending.
 */
export function guardEnding(): () => void {
  if (isQuickInput()) return () => {};
  const work = Symbol('unsaved work');
  held.add(work);
  if (held.size === 1) {
    addEventListener('beforeunload', holdBack);
    void tabAPI.reportUnsaved(true);
  }
  return () => {
    if (!held.delete(work) || held.size > 0) return;
    removeEventListener('beforeunload', holdBack);
    void tabAPI.reportUnsaved(false);
  };
}

const holdBack = (event: BeforeUnloadEvent) => event.preventDefault();

/** Its user has gone, and somebody else has signed in: they start from the beginning, and are asked nothing. */
export function startAnew(): void {
  removeEventListener('beforeunload', holdBack);
  void tabAPI.reportUnsaved(false);
  if (isQuickInput()) location.reload();
  else location.replace('/');
}
