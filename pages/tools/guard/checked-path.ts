import { toForwardSlashes } from '#pages/core/files/directory-path.ts';

const FILE_EXTENSIONS =
  /\.(?:txt|log|json|xml|ya?ml|ini|conf|config|jsx?|tsx?|py|java|go|rs|c|cpp|h|html|s?css|sass|less|vue|svelte|jpe?g|png|gif|svg|webp|ico|mp[34]|wav|avi|mov|pdf|docx?|xlsx?|pptx?|zip|tar|gz|bz2|7z|rar|md|markdown|rst|sh|bash|zsh|fish|csv)$/i;

/** The folder behind a cut, where a drive keeps its slash and nothing at all is the folder one stands in. */
function folderText(path: string, start: string): string {
  if (/^[a-z]:$/i.test(path)) return `${path}/`;
  return path || (start.startsWith('/') ? '/' : '.');
}

/** What stands for a path when the user is asked: the folder of a file, or of what a pattern can match. */
export function toCheckedPath(path: string): string {
  const pattern = path.search(/[*?[\]]/);
  if (pattern >= 0) {
    const slash = path.slice(0, pattern).lastIndexOf('/');
    if (slash < 0) return /^[a-z]:/i.test(path) ? `${path.slice(0, 2)}/` : '.';
    return folderText(path.slice(0, slash), path);
  }
  const plain = path.replace(/(?<=.)\/+$/, '');
  if (!FILE_EXTENSIONS.test(path)) return /^[a-z]:$/i.test(plain) ? `${plain}/` : plain;
  return folderText(plain.slice(0, Math.max(plain.lastIndexOf('/'), 0)), plain);
}

/** The last part of a path, as questions name it. */
export const shortName = (path: string): string => toForwardSlashes(path).split('/').findLast(Boolean) ?? path;
