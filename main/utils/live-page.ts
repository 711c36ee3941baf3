import type { WebContents, WebContentsView } from 'electron';

/** The page of a view, if it lives. Every page may close itself, and is gone from its view then. */
export function getLivePage(view: WebContentsView | undefined): WebContents | undefined {
  const page = view?.webContents as WebContents | undefined;
  return page?.isDestroyed() === false ? page : undefined;
}
