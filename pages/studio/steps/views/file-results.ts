import { cleanFileContent } from '#pages/base/files/clean-file-content.ts';
import { recordsOf, textOf } from '#pages/base/read-fields.ts';
import type { ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { resultTextOf } from '../result-text.ts';

/** A file as it is, without what the tool that read it wrote around and beside its lines. */
export function readFileText(data: ToolCallViewData): string {
  const { args, result } = data;
  const content = typeof result.content === 'string' ? result.content : resultTextOf(data);
  return withoutFences(args.with_line_numbers ? content.replace(/^\d+\|/gm, '') : cleanFileContent(content));
}

function withoutFences(text: string): string {
  const [, inner] = /^```(?:[\w+-]*\n)?([\s\S]*?)\n?```$/.exec(text) ?? [];
  return inner === undefined || inner.includes('```') ? text : inner;
}

/** One line for each place that a search in files has found. Nothing if it answered in a way of its own. */
export function readMatches({ result }: ToolCallViewData): string | undefined {
  if (typeof result.results === 'string') return result.results;
  const lines = [
    ...recordsOf(result.matches).map(
      (match) => `${textOf(match, 'file')}:${String(match.line)}: ${textOf(match, 'content')}`,
    ),
    ...recordsOf(result.counts).map((found) => `${textOf(found, 'file')}: ${String(found.count)}`),
  ];
  if (lines.length > 0) return lines.join('\n');
  return Array.isArray(result.files) ? result.files.map(String).join('\n') : undefined;
}
