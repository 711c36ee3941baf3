import type { Stats } from 'node:fs';
import { normalize, resolve, sep } from 'node:path';
import { parentPort } from 'node:worker_threads';
import { globSync, type GlobOptions } from 'tinyglobby';
import { MAX_TOKENS, truncateFileList } from '#main/utils/token.ts';
import { lstatSync, readdirSync, statSync } from '#main/utils/user-files.ts';
import { describeFile } from './file-info.ts';
import { findQuietFolders } from './quiet-folders.ts';
import { canClimb, withoutLastSlash } from './resolve-place.ts';
import { type Measures, searchInThread, type SearchTasks } from './search-thread.ts';

const THREADS = 4;
/** Below this number another thread costs more than it saves. */
const MIN_SHARE = 2000;
const FOLDER = -1;

/** Shows links as files, so that they are found but not followed: they may lead out of the folder. */
const readdir = ((path: string, options: { withFileTypes: true }) => {
  const entries = readdirSync(path, options);
  for (const entry of entries) if (entry.isSymbolicLink()) entry.isFile = () => true;
  return entries;
}) as typeof readdirSync;

/** Absolute paths of this system. */
function match(pattern: string, options: GlobOptions): string[] {
  // The pages check the folder that a pattern begins in; it must not leave that one later.
  if (canClimb(pattern)) throw new Error(`The pattern leads out of the folder that it searches: ${pattern}`);
  const fixed = { absolute: true, expandDirectories: false, followSymbolicLinks: false, fs: { readdirSync: readdir } };
  const paths = globSync(pattern, { ...options, ...fixed });
  return sep === '/' ? paths : paths.map(normalize);
}

/** Follows links. Nothing for what is gone, closed to us or a link to itself. */
function readStats(path: string): Stats | undefined {
  try {
    return statSync(path, { throwIfNoEntry: false });
  } catch {
    return undefined;
  }
}

function measure(paths: readonly string[]): Measures {
  const times = new Float64Array(paths.length);
  const sizes = new Float64Array(paths.length);
  for (const [index, path] of paths.entries()) {
    const stats = readStats(path);
    if (!stats) console.warn(`[FileModule] Cannot stat file: ${path}`);
    times[index] = stats?.isDirectory() ? FOLDER : (stats?.mtimeMs ?? 0);
    sizes[index] = stats?.size ?? 0;
  }
  return { times, sizes };
}

async function measureInThreads(paths: readonly string[]): Promise<Measures> {
  const share = Math.max(MIN_SHARE, Math.ceil(paths.length / THREADS));
  const others: Promise<Measures>[] = [];
  for (let from = share; from < paths.length; from += share) {
    others.push(searchInThread('measure', paths.slice(from, from + share)));
  }
  const all = { times: new Float64Array(paths.length), sizes: new Float64Array(paths.length) };
  const parts = [measure(paths.slice(0, share)), ...(await Promise.all(others))];
  for (const [index, { times, sizes }] of parts.entries()) {
    all.times.set(times, index * share);
    all.sizes.set(sizes, index * share);
  }
  return all;
}

const tasks: {
  [Kind in keyof SearchTasks]: (
    ask: SearchTasks[Kind]['ask'],
  ) => SearchTasks[Kind]['answer'] | Promise<SearchTasks[Kind]['answer']>;
} = {
  measure,

  async glob({ pattern, path, ignore = [], ignore_case = false, limit = 0, for_user }) {
    const found = match(pattern, { cwd: path, ignore, caseSensitiveMatch: !ignore_case });
    const { times, sizes } = await measureInThreads(found);
    const newestFirst = found
      .map((_path, index) => index)
      .filter((index) => times[index] !== FOLDER)
      .sort((one, other) => times[other]! - times[one]!);
    const chosen = limit > 0 ? newestFirst.slice(0, limit) : newestFirst;
    if (!chosen.length) return { files: [], count: 0 };

    const paths = chosen.map((index) => found[index]!);
    const infoOf = (index: number) => ({ path: found[index]!, size: sizes[index]! });
    if (for_user) {
      const quiet_folders = await findQuietFolders(resolve(path), paths);
      return { files: paths, fileInfos: chosen.map(infoOf), quiet_folders, count: paths.length };
    }
    const { files } = truncateFileList(paths, Math.floor(MAX_TOKENS / 2));
    const kept = new Set(files);
    const fileInfos = chosen.filter((index) => kept.has(found[index]!)).map(infoOf);
    return { files, fileInfos, count: chosen.length };
  },

  list({ path, glob = '**/*', show_hidden = false, ignore = [] }) {
    return match(glob, { cwd: path, dot: show_hidden, onlyFiles: false, ignore }).flatMap((found) => {
      const entry = withoutLastSlash(found);
      const target = readStats(entry);
      return target && entry !== path ? describeFile(entry, target, lstatSync(entry).isSymbolicLink()) : [];
    });
  },
};

async function reply(kind: keyof SearchTasks, ask: never) {
  parentPort?.postMessage(await tasks[kind](ask));
}

// A failure ends the thread, and whoever asked hears of it.
parentPort?.on('message', ({ kind, ask }: { kind: keyof SearchTasks; ask: never }) => void reply(kind, ask));
