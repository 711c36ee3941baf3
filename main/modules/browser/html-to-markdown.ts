import { readFile, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import TurndownService from 'turndown';
import { writeBeside } from '#main/modules/file/replace-file.ts';
import { makeFolder } from '#main/utils/make-folder.ts';
import { answerCall } from './answer-call.ts';

/** What we use of the converter's own elements. */
interface Part {
  readonly textContent: string;
  readonly firstChild: Part;
  readonly getAttribute: (name: string) => string | null;
  readonly querySelector: (selector: string) => Part | null;
  readonly querySelectorAll: (selector: string) => ArrayLike<Part>;
}

const textOf = (cell: Part) => cell.textContent.trim().replaceAll('|', '\\|');
const row = (cells: readonly string[]) => `| ${cells.join(' | ')} |\n`;

const MOST_COLUMNS = 100;

/** Behind a cell over several columns come empty ones, so that the next stands in its own column. */
function cellsOf(part: Part): string[] {
  return Array.from(part.querySelectorAll('th, td')).flatMap((cell) => {
    const span = Math.min(Number(cell.getAttribute('colspan')) || 1, MOST_COLUMNS);
    return [textOf(cell), ...Array<string>(Math.max(span - 1, 0)).fill('')];
  });
}

/** Cells become plain text, and rows as long as the header. */
function tableToMarkdown(table: Part): string {
  const head = table.querySelector('thead');
  const rows = Array.from((table.querySelector('tbody') ?? table).querySelectorAll('tr'), cellsOf);
  const header = (head ? cellsOf(head) : rows.shift()) ?? [];
  if (!header.length) return '';
  // Many span more columns than there are, to be sure of all.
  const longest = Math.max(...[header, ...rows].map((cells) => cells.findLastIndex(Boolean) + 1));
  const ownCells = (head ?? table.querySelector('tr')!).querySelectorAll('th, td').length;
  header.length = Math.min(header.length, Math.max(longest, ownCells));
  const body = rows.filter((cells) => cells.length).map((cells) => row(header.map((_, column) => cells[column] ?? '')));
  return `\n${row(header)}${row(header.map(() => '---'))}${body.join('')}\n`;
}

function makeConverter(): TurndownService {
  const service = new TurndownService({
    headingStyle: 'atx',
    hr: '---',
    bulletListMarker: '-',
    codeBlockStyle: 'fenced',
    fence: '```',
    emDelimiter: '*',
    strongDelimiter: '**',
    linkStyle: 'inlined',
  });
  service.remove(['script', 'style', 'noscript', 'iframe']);
  service.addRule('code', {
    filter: ({ nodeName, firstChild }) => nodeName === 'PRE' && firstChild?.nodeName === 'CODE',
    replacement: (_content, { firstChild: code }: Part) => {
      const [, language = ''] = /language-(\w+)/.exec(code.getAttribute('class') ?? '') ?? [];
      return `\n\`\`\`${language}\n${code.textContent}\n\`\`\`\n`;
    },
  });
  return service.addRule('table', {
    filter: 'table',
    replacement: (_content, table: Part) => tableToMarkdown(table),
  });
}
let converter: TurndownService | undefined;

export const toMarkdown = (html: string) =>
  (converter ??= makeConverter())
    .turndown(html)
    .replace(/\n{3,}/g, '\n\n')
    .trim();

/** Writes the Markdown beside a saved page. */
export function htmlToMarkdown({ file_path }: { file_path: string }) {
  return answerCall(async () => {
    const target = `${file_path.replace(/\.html?$/i, '')}.md`;
    const markdown = toMarkdown(await readFile(file_path, 'utf8'));
    await makeFolder(dirname(target));
    await writeBeside(target, (temporary) => writeFile(temporary, markdown));
    return { file_path: target };
  });
}
