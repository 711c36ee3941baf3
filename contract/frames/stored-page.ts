/** What a page of a task's workspace tells the page around it: the user wants to go to the one that lies there. */
export interface StoredPageMessage {
  readonly type: 'stored-page:follow';
  /** As it stands in the link. */
  readonly path: string;
}
