import type { BrowserActionParams } from '#contract/bridge/browser.ts';
import type { PathToCheck } from '../guard/allowed-folders.ts';
import type { BrowserTool } from './format-browser-tool-result.ts';

/** Where the browser keeps what it saves for the agent. */
export const browserFolder = (workingFolder: string): string => `${workingFolder}/.agent/browser`;

/** Names a site in file names: "shop" for "https://www.shop.example/basket". */
export function siteLabel(address: string): string {
  const host = URL.parse(address)?.hostname.replace(/^www\./, '') ?? '';
  const labels = host.split('.');
  const name = labels.at(-2) ?? host;
  return name.replace(/[^a-z\d-]/gi, '').slice(0, 30) || 'page';
}

/** The path behind a "file:" address, none for any other. */
export function pathOfAddress(address = ''): string | undefined {
  const url = URL.parse(address);
  if (url?.protocol !== 'file:') return undefined;
  const path = decodeURIComponent(url.pathname).replace(/^\/(?=[a-z]:)/i, '');
  return url.host && url.host !== 'localhost' ? `//${url.host}${path}` : path;
}

/** What a call opens or writes on this machine, by the paths that it names. */
export function pathsOfCall(tool: BrowserTool, { url, file_path: file }: BrowserActionParams): PathToCheck[] {
  if (tool === 'HTML_TO_MARKDOWN' && file) return [{ path: file }, { path: `${file.replace(/\.html?$/i, '')}.md` }];
  const path = tool === 'NAVIGATE' && pathOfAddress(url);
  return path ? [{ path }] : [];
}
