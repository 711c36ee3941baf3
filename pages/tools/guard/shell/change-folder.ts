import { fromFolder } from '../notes.ts';
import type { Builtin } from './run.ts';
import type { ShellState } from './shell-state.ts';
import { isKnown, UNKNOWN } from './text-values.ts';

/** More folders than a command changes into. */
const MAX_FOLDERS = 50;

/** A path as `cd` reads it: a shell takes ".." out of the text, whatever links there are. */
export function toPlace(folder: string, path: string): string {
  const parts: string[] = [];
  const [root = '', ...rest] = fromFolder(folder, path).split(/[\\/]/);
  for (const part of rest) {
    if (part === '..' && (parts.length > 0 || root !== '~')) parts.pop();
    // Unknown folders in each other are one unknown folder, or a loop would go on for ever.
    else if (part && part !== '.' && !(part === UNKNOWN && parts.at(-1) === UNKNOWN)) parts.push(part);
  }
  return [root, ...parts].join('/') || '/';
}

/** `cd` and its like. Where the folder is not there, the shell stays. */
export const changeFolder: Builtin = (args, run, shell) => {
  const { state, source } = run;
  // With two of them the shell complains, and stays.
  if (args.filter((word) => !/^-./.test(word)).length > 1) return { failed: state };
  const target = args.find((word) => !/^-./.test(word)) ?? shell.home;
  const isBack = target === '-' || /^\+\d+$/.test(target);
  const entered = isBack ? state.lastFolders : state.folders.map((folder) => toPlace(folder, target));
  const isUncertain = !isKnown(target);
  const folders = [...new Set([...entered, ...(isUncertain ? state.folders : [])])];
  if (folders.length > MAX_FOLDERS) throw new RangeError('Too many folders in one command');
  // With this list it looks elsewhere, too.
  if (state.variables.has('CDPATH') && !/^[./~]/.test(target)) shell.notes.doubts.add(source);

  for (const folder of folders) shell.notes.addPath({ path: folder, source }, ['']);
  // With `cd -P` the parent of a link is that of its target.
  if (!isBack) shell.notes.addPath({ path: target, source }, state.folders);
  const isThere = (folder: string) =>
    !state.lostFolders.includes(folder) && (state.madeFolders.includes(folder) || shell.kindOf(folder) === 'folder');
  return {
    done: { ...state, folders, lastFolders: state.folders },
    failed: folders.every(isThere) ? undefined : state,
  };
};

const allFolders = ({ folders, lastFolders }: ShellState) => [...new Set([...lastFolders, ...folders])];

export const pushFolder: Builtin = (args, run, shell) => {
  const { done, failed } = changeFolder(args.length > 0 ? args : ['-'], run, shell);
  return { done: done && { ...done, lastFolders: allFolders(run.state) }, failed };
};

export const popFolder: Builtin = (_args, run, shell) => {
  const { done } = changeFolder(['-'], run, shell);
  return { done: done && { ...done, lastFolders: allFolders(run.state) }, failed: run.state };
};
