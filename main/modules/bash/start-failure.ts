import { statSync } from 'node:fs';

const isFolder = (path: string) => statSync(path, { throwIfNoEntry: false })?.isDirectory() ?? false;

/** Why a command did not start, in words that help whoever wrote it. The system blames the shell for most of it. */
export function explainStartFailure(error: unknown, cwd: string): string {
  const { code = '', message = '' } = error as Partial<NodeJS.ErrnoException>;
  if (code === 'E2BIG' || code === 'ENAMETOOLONG') return 'The command is too long; write it to a file first';
  if (['ENOENT', 'ENOTDIR'].includes(code) && !isFolder(cwd)) return `Working folder not found: ${cwd}`;
  return message || 'Unknown error';
}
