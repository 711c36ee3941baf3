import { UNNAMED_PAGE_TITLE } from '#contract/routes.ts';
import { getMenuText } from '#main/modules/menu/menu-language.ts';

/** What the strip shows for a tab: the name that the page gave itself, or one by its address while it starts. */
export function getTabTitle(title: string, address: string): string {
  // The browser gives a page without a title the end of its address.
  if (title && title !== UNNAMED_PAGE_TITLE && !address.endsWith(title)) return title;
  const text = getMenuText();
  return URL.parse(address)?.pathname.startsWith('/chat') ? text('Chat', '对话') : text('Home', '首页');
}
