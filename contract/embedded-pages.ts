/** The session of the foreign pages that a page of ours embeds. It ends with the application and keeps nothing. */
export const EMBEDDED_PAGES = 'embedded-pages';
