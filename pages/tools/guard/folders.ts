import { UNKNOWN } from './shell-word.ts';

/** More folders than a command changes into. */
const MAX_FOLDERS = 50;

export function uniteFolders(...lists: (readonly string[])[]): readonly string[] {
  const all = [...new Set(lists.flat())];
  if (all.length > MAX_FOLDERS) throw new RangeError('Too many folders in one command');
  return all;
}

/** A path as seen from a folder. A drive letter counts only where the folder has one too. */
export function fromFolder(folder: string, path: string): string {
  const isWhole = /^[/~]/.test(path) || (/^[a-z]:/i.test(path) && /^[a-z]:/i.test(folder));
  return isWhole ? path : `${folder}/${path}`;
}

/** Where `cd` leads: a shell takes ".." out of the text, whatever links there are. */
export function changeFolder(folder: string, target: string): string {
  const parts: string[] = [];
  const [root = '', ...rest] = fromFolder(folder, target).split(/[\\/]/);
  for (const part of rest) {
    if (part === '..' && (parts.length > 0 || root !== '~')) parts.pop();
    // Unknown folders in each other are one unknown folder, or a loop would go on for ever.
    else if (part && part !== '.' && !(part === UNKNOWN && parts.at(-1) === UNKNOWN)) parts.push(part);
  }
  return [root, ...parts].join('/') || '/';
}
