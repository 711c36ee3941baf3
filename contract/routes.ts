/** Routes with a page of their own; the shell and the page build share this list. */
export const PAGE_ROUTES = [
  '/',
  '/main',
  '/login',
  '/onboarding',
  '/chat',
  '/browser-overlay',
  '/schedule',
  '/mini-chat',
  '/log-viewer',
  '/experts',
  '/expert/chat',
  '/expert/draft',
  '/ppt/edit',
  '/ppt/interact',
  '/workspace-settings',
] as const;
export type PageRoute = (typeof PAGE_ROUTES)[number];

/** What every page is called until it gives itself a name. */
export const UNNAMED_PAGE_TITLE = 'Orbisk Agent';

/** The private scheme under which the shell serves the pages. */
export const APP_SCHEME = 'app';
export const APP_BASE_URL = 'app://./';
/** Below it lie files of others. They are on the scheme, but no pages of ours. */
export const SERVED_FILES_PATH = '/_files/';
