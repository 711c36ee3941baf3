/** For its sandbox. Its scripts run, but belong to no site. */
export const SERVED_PAGE_RIGHTS = 'allow-scripts allow-forms allow-modals allow-downloads';

/**
 * What a page that the agent wrote tells the page around it. Its own scripts can say the same, so each is a wish: whether
 * somebody has pressed something there is for the page around it to find out.
 */
export type ServedPageMessage =
  /** It has heard that it was written anew, and loads itself again. */
  | { readonly type: 'served-page:reloads' }
  /** It wants to go to another site. */
  | { readonly type: 'served-page:leave'; readonly address: string }
  /** A form sends to a server, and there is none. */
  | { readonly type: 'served-page:unsent'; readonly address: string }
  /** Somebody has pressed something there, and may have asked for a file. */
  | { readonly type: 'served-page:pressed' }
  /** What it could not show in a dialog of its own. */
  | { readonly type: 'served-page:says'; readonly text: string; readonly isQuestion: boolean };

/** What it hears: it has been written anew. */
export interface ServedPageChange {
  readonly type: 'served-page:changed';
}
