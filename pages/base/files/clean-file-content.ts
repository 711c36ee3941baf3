const NUMBERED_LINE = /^\s*(\d+)[\t:→](.*)$/s;

/** What the agent's tool read from a file, without the tool's own heading and line numbers. */
export function cleanFileContent(content: string | object | null | undefined): string {
  if (!content) return '';
  if (typeof content !== 'string') return JSON.stringify(content);

  const text = withoutHeading(withRealLineBreaks(content)).replace(/\n{3,}/g, '\n\n');
  return withoutLineNumbers(text.split('\n')).join('\n');
}

/** Some results arrive with their line breaks escaped. Where there are real ones, a "\n" belongs to the file. */
function withRealLineBreaks(text: string): string {
  return withoutHeading(text).includes('\n') ? text : text.replaceAll(String.raw`\n`, '\n\n');
}

function withoutHeading(text: string): string {
  return text.startsWith('Contents of ') && text.includes('\n') ? text.slice(text.indexOf('\n') + 1) : text;
}

/** Only numbers that start in the first line and rise are the tool's; all others are part of the file. */
function withoutLineNumbers(lines: readonly string[]): readonly string[] {
  const first = lines.find((line) => line.trim() !== '');
  if (!first || !NUMBERED_LINE.test(first)) return lines;

  let last = -1;
  const bare: string[] = [];
  for (const line of lines) {
    const [, number, rest = ''] = NUMBERED_LINE.exec(line) ?? [];
    if (number !== undefined && Number(number) <= last) return lines;
    if (number !== undefined) last = Number(number);
    bare.push(number === undefined ? line : rest);
  }
  return bare;
}
