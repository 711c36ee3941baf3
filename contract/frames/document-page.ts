/** What a page that shows a document tells the page around it. */
export type DocumentPageMessage =
  | { readonly type: 'document:open-link'; readonly url: string }
  | { readonly type: 'document:failed' };
