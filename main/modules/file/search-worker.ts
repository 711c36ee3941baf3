import { lstatSync, statSync } from 'node:fs';
import { normalize, sep } from 'node:path';
import { parentPort, workerData } from 'node:worker_threads';
import { globSync, type GlobOptions } from 'tinyglobby';
import { MAX_TOKENS, truncateFileList } from '#main/utils/token.ts';
import { describeFile } from './file-info.ts';
import { searchInThread, type SearchTasks } from './search-thread.ts';

const THREADS = 4;
/** Below this number another thread costs more than it saves. */
const MIN_SHARE = 2000;
const FOLDER = -1;

/** Absolute paths of this system. Links are found but not followed: they may lead out of the folder. */
function match(pattern: string, options: GlobOptions): string[] {
  const paths = globSync(pattern, { ...options, absolute: true, expandDirectories: false, followSymbolicLinks: false });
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
    const timeOf = (index: number) => measures[index * 2] ?? 0;
    const newestFirst = Array.from(found.keys())
      .filter((index) => timeOf(index) !== FOLDER)
      .sort((one, other) => timeOf(other) - timeOf(one));
    const chosen = limit > 0 ? newestFirst.slice(0, limit) : newestFirst;
    if (!chosen.length) return { files: [], count: 0 };

    const paths = chosen.map((index) => found[index] ?? '');
    const { files, truncated } = truncateFileList(paths, Math.floor(MAX_TOKENS / 2));
    const kept = new Set(files);
    const fileInfos = chosen
      .map((index, place) => ({ path: paths[place] ?? '', size: measures[index * 2 + 1] ?? 0 }))
      .filter((info) => !truncated || kept.has(info.path));
    return { files, fileInfos, count: chosen.length };
  },

  list({ path, glob = '**/*', show_hidden = false }) {
    const found = match(glob, { cwd: path, dot: show_hidden, onlyFiles: false });
    return found.flatMap((found_) => {
      const entry = found_.replace(/(?<=.)[\\/]$/, '');
      const target = statSync(entry, { throwIfNoEntry: false });
      return target && entry !== path ? describeFile(entry, target, lstatSync(entry).isSymbolicLink()) : [];
    });
  },
};

async function work({ kind, ask }: { kind: keyof SearchTasks; ask: never }) {
  parentPort?.postMessage(await tasks[kind](ask));
}

void work(workerData as Parameters<typeof work>[0]);
