import TurndownService from 'turndown';
import { cleanMarkdown } from './clean-markdown.ts';

let converter: TurndownService | undefined;

function makeConverter(): TurndownService {
  const service = new TurndownService({
    headingStyle: 'atx',
    codeBlockStyle: 'fenced',
    bulletListMarker: '-',
    emDelimiter: '_',
    strongDelimiter: '**',
    linkStyle: 'inlined',
  });
  service.remove(['script', 'style', 'noscript']);
  return service.keep(['table', 'thead', 'tbody', 'tr', 'th', 'td']);
}

export const siteToMarkdown = (html: string) => cleanMarkdown((converter ??= makeConverter()).turndown(html));
