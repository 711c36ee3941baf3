import { homedir } from 'node:os';
import { basename, dirname, isAbsolute, join, parse, relative, resolve, sep } from 'node:path';
import type { ResolvePathsParams, ResolvePathsResult } from '#contract/bridge/file.ts';
import { access, lstat, readlink, realpath } from '#main/utils/user-files.ts';
import { answer } from './answer.ts';

const MAX_LINKS = 40;
const isWindows = process.platform === 'win32';

/** "~" alone or before a slash is the home folder; "~name" is left as it stands. */
export function expandTilde(path: string): string {
  if (!path) throw new Error('No path was given');
  const isAtHome = path === '~' || path.startsWith('~/') || (isWindows && path.startsWith('~\\'));
  return isAtHome ? homedir() + path.slice(1) : path;
}

// Any word of a command can be asked about: many are texts, and longer than a name can be.
const isUnreachable = (error: unknown) =>
  ['ENOENT', 'ENOTDIR', 'EACCES', 'ENAMETOOLONG'].includes((error as NodeJS.ErrnoException).code ?? '');

/**
 * The place that an absolute path leads to, as the system finds it: step by step, so that ".." after a link is the parent
 * of the link's target. What does not exist yet lies in the nearest folder that does; a link to nothing leads there too.
 */
export async function resolvePlace(path: string, links = 0): Promise<string> {
  try {
    return await realpath(path);
  } catch (error) {
    if (!isUnreachable(error)) throw error;
  }
  const { root } = parse(path);
  let place = root || process.cwd();
  // Below a name that does not exist there is nothing to look for.
  const missing: string[] = [];
  for (const name of path.slice(root.length).split(isWindows ? /[\\/]/ : '/')) {
    if (!name || name === '.') continue;
    if (name === '..') {
      if (missing.pop() === undefined) place = dirname(place);
      continue;
    }
    const next = join(place, name);
    const stats = missing.length > 0 ? undefined : await lstat(next).catch(() => undefined);
    if (!stats) missing.push(name);
    else if (stats.isSymbolicLink()) place = await followLink(next, links);
    else place = next;
  }
  // The system knows in which letter case the names are kept.
  return join(await realpath(place).catch(() => place), missing.join(sep));
}

async function followLink(path: string, links: number): Promise<string> {
  if (links === MAX_LINKS) throw new Error(`Too many links: ${path}`);
  const target = await readlink(path);
  return resolvePlace(isAbsolute(target) ? target : `${dirname(path)}${sep}${target}`, links + 1);
}

/** Joins without taking ".." out, which after a link would change the place. */
export function fromFolder(folder: string, path: string): string {
  if (isWindows) return resolve(folder, path);
  return isAbsolute(path) ? path : `${folder}/${path}`;
}

/** The path of the thing itself: with a slash behind it, a link would be its target. */
export const withoutLastSlash = (path: string) => path.replace(isWindows ? /(?<=[^\\/:])[\\/]+$/ : /(?<=[^/])\/+$/, '');

/** Windows takes what follows a colon for a hidden part of the file, and refuses the other signs. */
export function fitToSystem(path: string): string {
  if (!isWindows) return path;
  const { root } = isAbsolute(path) ? parse(path) : { root: '' };
  return root + path.slice(root.length).replace(/[<>:"|?*]/g, '_');
}

/** For places that are resolved. */
export function isWithin(folder: string, place: string): boolean {
  const way = relative(folder, place);
  return !isAbsolute(way) && way.split(sep)[0] !== '..';
}

// A dot or two that braces could join to "..".
const DOTS_IN_BRACES = /[{,\\/]\.{1,2}[,}]|[{,]\.{1,2}[\\/]/;

/** Whether a pattern can lead to the parent of something it matches, which no one knows beforehand. */
export function canClimb(pattern: string): boolean {
  const firstSign = pattern.search(/[*?[{]/);
  if (firstSign < 0) return false;
  const fixed = pattern.slice(0, firstSign);
  const uncertain = pattern.slice(Math.max(fixed.lastIndexOf('/'), fixed.lastIndexOf('\\')) + 1);
  return /(^|[^\w.])\.\.($|[^\w.])/.test(uncertain) || DOTS_IN_BRACES.test(uncertain);
}

// Signs of which one can be a dot: `*`, `?`, `[.a]`, `[!a]`.
const MAYBE_DOT = String.raw`(?:[*?]|\[(?:[!^]|[^\]\\/]*(?:\.|\W-))[^\]\\/]*\])`;
const MAYBE_PARENT = new RegExp(String.raw`(?:^|[\\/])\.${MAYBE_DOT}+(?:[\\/]|$)`);

/** Whether a path has ".." behind a pattern, or a pattern like ".*", which matches ".." itself in some shells. */
function isUncertain(path: string): boolean {
  const firstSign = path.search(/[*?[{]/);
  if (firstSign < 0) return false;
  return /[\\/]\.\.([\\/]|$)/.test(path.slice(firstSign)) || MAYBE_PARENT.test(path);
}

// PowerShell knows "~\" as well.
const fullPath = (path: string, cwd: string) =>
  /^~(?:$|[\\/])/.test(path) ? homedir() + path.slice(1) : fromFolder(cwd, path);

async function resolveOne(path: string, cwd: string, keepsLastLink: boolean): Promise<string | null> {
  if (!path || /^~[^\\/]/.test(path) || isUncertain(path)) return null;
  const full = fullPath(path, cwd);
  if (!isAbsolute(full)) return null;
  const name = basename(full);
  const staysAtLink = keepsLastLink && !/[\\/]$/.test(full) && name !== '..' && name !== '.';
  try {
    return staysAtLink ? join(await resolvePlace(dirname(full)), name) : await resolvePlace(full);
  } catch {
    return null;
  }
}

const isThere = (path: string): Promise<boolean> =>
  access(path).then(
    () => true,
    () => false,
  );

/** Tells the pages where paths really lead, before they decide whether to ask the user. */
export const resolvePathsCommand = ({ paths, cwd = '', keep_last_link = [] }: ResolvePathsParams) =>
  answer<ResolvePathsResult>({ paths: [] }, async () => ({
    paths: await Promise.all(paths.map((path, index) => resolveOne(path, cwd, keep_last_link.includes(index)))),
    exists: await Promise.all(paths.map((path) => isThere(fullPath(path, cwd)))),
  }));
