import { decoded } from '../links/local-path.ts';

const APP_TAG = /genui|deliver_assets|sandbox:/i;
/** A picture, or a link to a file. Names may hold blanks and brackets, as in "report (1).pdf". */
const WORKSPACE_LINK = /(!?)\[(`[^`\]]*`|[^\]]*)\]\(<?sandbox:\/workspace\/((?:[^()<>\n]|\([^()<>\n]*\))*)>?\)/g;

/**
 * Whole lines between two tags of widgets, or behind the last one while more is to come. With a blank one among them they
 * are markdown, which must not be indented.
 */
const BETWEEN_WIDGETS =
  /(?<=<(\/?)genui-[^<>]*>)[ \t]*\n((?:(?![ \t]*<\/?genui-)[^\n]*(?:\n|$))*)[ \t]*(?=<(\/?)genui-|$)/g;

function withoutIndent(lines: string): string {
  const indents = lines.split('\n').flatMap((line) => (line.trim() ? line.search(/\S/) : []));
  return lines.replace(new RegExp(`^[ \\t]{${Math.min(...indents)}}`, 'gm'), '');
}

/** Rewrites the spellings of the app's tags that the agent produces into those that the allow-list knows. */
export function normalizeAppTags(text: string): string {
  if (!APP_TAG.test(text)) return text;
  return (
    text
      .replace(/<(\/?)deliver_assets>/gi, '<$1deliver-assets>')
      .replace(/<(\/?)genui:/g, '<$1genui-')
      // Without its closing tag the parser would put all that follows inside the widget.
      .replace(/<(genui-[\w-]+)((?:\s[^<>]*?)?)\s*\/>/g, '<$1$2></$1>')
      .replace(/(<genui-ask-user\b[^>]*>)([^]*?)(<\/genui-ask-user>)/gi, (_all, start: string, body: string, end) =>
        ['', start, body.trim(), end as string, ''].join('\n\n'),
      )
      .replace(WORKSPACE_LINK, (_all, picture: string, text: string, path: string) =>
        picture ? `![${text}](<${path}>)` : `<filepath>${decoded(path)}</filepath>`,
      )
      .replace(
        /(<genui-text\b[^>]*>)([^]*?)(<\/genui-text>)/g,
        (_all, start: string, body: string, end: string) => start + body.replace(/\n{2,}/g, ' ').trim() + end,
      )
      .replace(/<genui-form-wizard\b[^]*?<\/genui-form-wizard>/g, (form) => form.replace(/\n[ \t]+/g, '\n'))
      .replace(BETWEEN_WIDGETS, (all, wasEnd: string, lines: string, isEnd?: string) => {
        if (isEnd === undefined && wasEnd) return all;
        if (!lines.trim()) return '\n';
        if (/^[ \t]*$/m.test(lines.slice(0, -1))) return `\n\n${withoutIndent(lines)}\n`;
        return isEnd ? `\n${lines.trimEnd()}` : `\n${lines}`;
      })
  );
}
