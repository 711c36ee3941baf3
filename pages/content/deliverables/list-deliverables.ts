const ENTITIES: readonly (readonly [written: string, meant: string])[] = [
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&amp;', '&'],
  ['&quot;', '"'],
  ['&#39;', "'"],
];
const MARKED = /\[file\]([^]*?)\[\/file\]|<path>([^]*?)<\/path>/gi;
const LONGEST_PATH = 500;

/**
 * The paths and addresses in the agent's list of what it delivered, each once. They stand between marks or tags; without
 * any, each line that looks like a path is one.
 */
export function listDeliverables(text: string): string[] {
  const plain = ENTITIES.reduce((read, [written, meant]) => read.replaceAll(written, meant), text);
  const marked = [...plain.matchAll(MARKED)].map(([, inMarks, inTags]) => (inMarks ?? inTags ?? '').trim());
  const paths = marked.some(Boolean) ? marked : plain.split('\n').map(readLine).filter(isPath);
  return [...new Set(paths.filter((path) => path && path.length <= LONGEST_PATH))];
}

/** The list's own tag may stand on the line of a path. */
const readLine = (line: string) => line.replace(/<\/?deliver[-_]assets>/gi, '').trim();

/** A sentence can mention a path, and is none. */
function isPath(line: string): boolean {
  const isTag = line.startsWith('<') || line.endsWith('>');
  const isSentence = /\s{2}/.test(line) || /^\p{L}+\s+\p{L}+\s/u.test(line);
  return !isTag && !isSentence && /[/\\]|\.[a-z\d]{1,10}$/i.test(line);
}
