/** What the strip shows for a tab: the page's title, or a name by its address. */
export function getTabTitle(title: string, address: string): string {
  // The browser gives a page without a title the end of its address.
  if (title && !address.endsWith(title)) return title;
  return URL.parse(address)?.pathname.startsWith('/chat') ? 'Chat' : 'Home';
}
