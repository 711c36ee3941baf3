import fs, { lstatSync, statSync } from 'node:fs';
import { normalize, sep } from 'node:path';
import { parentPort } from 'node:worker_threads';
import { globSync, type GlobOptions } from 'tinyglobby';
import { MAX_TOKENS, truncateFileList } from '#main/utils/token.ts';
import { describeFile } from './file-info.ts';
import { canClimb, withoutLastSlash } from './resolve-place.ts';
import { searchInThread, type SearchTasks } from './search-thread.ts';

const THREADS = 4;
/** Below this number another thread costs more than it saves. */
const MIN_SHARE = 2000;
const FOLDER = -1;

/** Shows links as files, so that they are found but not followed: they may lead out of the folder. */
const readdirSync = ((path: string, options: { withFileTypes: true }) => {
  const entries = fs.readdirSync(path, options);
  for (const entry of entries) if (entry.isSymbolicLink()) entry.isFile = () => true;
  return entries;
}) as typeof fs.readdirSync;

/** Absolute paths of this system. */
function match(pattern: string, options: GlobOptions): string[] {
  // The pages check the folder that a pattern begins in; it must not leave that one later.
  if (canClimb(pattern)) throw new Error(`The pattern leads out of the folder that it searches: ${pattern}`);
  const fixed = { absolute: true, expandDirectories: false, followSymbolicLinks: false, fs: { readdirSync } };
  const paths = globSync(pattern, { ...options, ...fixed });
  return sep === '/' ? paths : paths.map(normalize);
}

const measure = (paths: readonly string[]): Float64Array<ArrayBuffer> => {
  const measures = new Float64Array(paths.length * 2);
  for (const [index, path] of paths.entries()) {
    const stats = statSync(path, { throwIfNoEntry: false });
    if (!stats) console.warn(`[FileModule] Cannot stat file: ${path}`);
    measures[index * 2] = stats?.isDirectory() ? FOLDER : (stats?.mtimeMs ?? 0);
    measures[index * 2 + 1] = stats?.size ?? 0;
  }
  return measures;
};

async function measureInThreads(paths: readonly string[]): Promise<Float64Array> {
  const share = Math.max(MIN_SHARE, Math.ceil(paths.length / THREADS));
  const others: Promise<Float64Array>[] = [];
  for (let from = share; from < paths.length; from += share) {
    others.push(searchInThread('measure', paths.slice(from, from + share)));
  }
  const measures = new Float64Array(paths.length * 2);
  measures.set(measure(paths.slice(0, share)));
  for (const [index, part] of (await Promise.all(others)).entries()) measures.set(part, (index + 1) * share * 2);
  return measures;
}

const tasks: {
  [Kind in keyof SearchTasks]: (
    ask: SearchTasks[Kind]['ask'],
  ) => SearchTasks[Kind]['answer'] | Promise<SearchTasks[Kind]['answer']>;
} = {
  measure,

  async glob({ pattern, path, ignore = [], limit = 0 }) {
    const found = match(pattern, { cwd: path, ignore });
    const measures = await measureInThreads(found);
    const times = Float64Array.from(found, (_path, index) => measures[index * 2]!);
    const newestFirst = Uint32Array.from(found.keys())
      .filter((index) => times[index] !== FOLDER)
      .sort((one, other) => times[other]! - times[one]!);
    const chosen = Array.from(limit > 0 ? newestFirst.subarray(0, limit) : newestFirst);
    if (!chosen.length) return { files: [], count: 0 };

    const list = truncateFileList(
      chosen.map((index) => found[index] ?? ''),
      Math.floor(MAX_TOKENS / 2),
    );
    const kept = new Set(list.files);
    const fileInfos = chosen.flatMap((index) => {
      const file = found[index] ?? '';
      return kept.has(file) ? { path: file, size: measures[index * 2 + 1] ?? 0 } : [];
    });
    return { files: list.files, fileInfos, count: chosen.length };
  },

  list({ path, glob = '**/*', show_hidden = false, ignore = [] }) {
    return match(glob, { cwd: path, dot: show_hidden, onlyFiles: false, ignore }).flatMap((found) => {
      const entry = withoutLastSlash(found);
      const target = statSync(entry, { throwIfNoEntry: false });
      return target && entry !== path ? describeFile(entry, target, lstatSync(entry).isSymbolicLink()) : [];
    });
  },
};

async function reply(kind: keyof SearchTasks, ask: never) {
  parentPort?.postMessage(await tasks[kind](ask));
}

// A failure ends the thread, and whoever asked hears of it.
parentPort?.on('message', ({ kind, ask }: { kind: keyof SearchTasks; ask: never }) => void reply(kind, ask));
