import { APP_BASE_URL, type PageRoute } from '#contract/routes.ts';

/** Names of pages in analytics. */
export const PageName = { Home: 'home_page', Chat: 'chat_page' } as const;
export type PageName = (typeof PageName)[keyof typeof PageName];

export function getPageName(path: string): PageName {
  return path.replace(/\/$/, '') === '/chat' ? PageName.Chat : PageName.Home;
}

/** The whole address of a page, as new tabs are opened with. */
export function pageUrl(path: string): string {
  // While developing, pages come from the page server.
  return desktopPlatform.isDev ? new URL(path, location.origin).href : APP_BASE_URL + path.replace(/^\//, '');
}

/** The quick-input window has one page only, without a panel and a browser. */
export const isQuickInput = (): boolean => location.pathname.includes('/mini-chat' satisfies PageRoute);

export function isWorkspaceSettingsPath(path: string): boolean {
  return path.includes('/workspace-settings' satisfies PageRoute);
}

type ExpertRoute = Extract<PageRoute, '/experts' | `/expert/${string}`>;

/** The address of a page about experts, with what the page is to show. */
export function buildExpertUrl(path: ExpertRoute, parameters: Readonly<Record<string, string | number>> = {}): string {
  const query = new URLSearchParams(Object.entries(parameters).map(([name, value]) => [name, String(value)]));
  return `${path}?${query}`;
}
