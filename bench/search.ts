import { existsSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import { rgPath } from '@vscode/ripgrep';
import type { FileGrepParams } from '#contract/bridge/file.ts';
import { globSearchCommand } from '#main/modules/file/glob-search.ts';
import { grepSearchCommand } from '#main/modules/file/ripgrep.ts';
import { type Measurement, median, ratio, timed } from './measurement.ts';
import { measureGrowth, quietly, runProgram } from './tool-run.ts';

const FOLDERS = 1000;
const FILES_PER_FOLDER = 100;
const LINES = 40;
const WORDS = 'the of and to in is it for on with as was at by from that this code value return'.split(' ');
const ROUNDS = 7;

const makeLine = (seed: number) =>
  Array.from({ length: 8 }, (_, word) => WORDS[(seed + word * 11) % WORDS.length]).join(' ');

/** 100,000 files with 4 million lines, of which a few hold a rare word. Made once. */
function prepareFolder(): string {
  const folder = resolve('.cache/bench/files');
  if (existsSync(folder)) return folder;
  const unfinished = `${folder}.new`;
  rmSync(unfinished, { recursive: true, force: true });
  for (let index = 0; index < FOLDERS; index += 1) {
    const path = `${unfinished}/group-${index % 20}/folder-${index}`;
    mkdirSync(path, { recursive: true });
    for (let file = 0; file < FILES_PER_FOLDER; file += 1) {
      const lines = Array.from({ length: LINES }, (_, line) => makeLine(index * 7 + file * 3 + line * 5));
      if (index % 100 === 3 && file === 7) lines.push('needle');
      writeFileSync(`${path}/file-${file}.txt`, `${lines.join('\n')}\n`);
    }
  }
  renameSync(unfinished, folder);
  return folder;
}

const search = (path: string, params: FileGrepParams) => quietly(() => grepSearchCommand({ path, ...params }));
const glob = (path: string) => quietly(() => globSearchCommand({ path, pattern: '**/*' }));
const find = (path: string) => runProgram('find', [path, '-type', 'f', '-printf', '%T@ %p\\n']);

function compareSearch(params: FileGrepParams, flag: string) {
  const path = prepareFolder();
  return ratio(
    () => timed(() => search(path, params)),
    // The programs' own settings of the user are left out on both sides.
    () => timed(() => runProgram(rgPath, ['--no-config', flag, params.pattern, path])),
  );
}

/** The longest time for which the event loop stands still during a glob, as a share of what `find` takes. */
async function measureStandstill(): Promise<number> {
  const path = prepareFolder();
  const shares: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    const plainTime = await timed(() => find(path));
    const delays = monitorEventLoopDelay({ resolution: 1 });
    delays.enable();
    await glob(path);
    delays.disable();
    shares.push(delays.max / 1e6 / plainTime);
  }
  return median(shares);
}

export const measurements: readonly Measurement[] = [
  {
    name: 'Finding the files with a rare word among 100,000, against the plain search program',
    goal: 1.15,
    unit: 'times',
    run: () => compareSearch({ pattern: 'needle' }, '-l'),
  },
  {
    name: 'Counting millions of matching lines, against the plain search program',
    goal: 2,
    unit: 'times',
    run: () => compareSearch({ pattern: 'the', output_mode: 'count' }, '-c'),
  },
  {
    name: 'Memory that this counting takes',
    goal: 100,
    unit: 'MB',
    run: () => measureGrowth(() => search(prepareFolder(), { pattern: 'the', output_mode: 'count' })),
  },
  {
    name: 'Listing 100,000 files newest first, against find with times',
    goal: 1.5,
    unit: 'times',
    run: () => {
      const path = prepareFolder();
      return ratio(
        () => timed(() => glob(path)),
        () => timed(() => find(path)),
      );
    },
  },
  {
    name: 'Longest standstill of the event loop meanwhile, against the time of find',
    goal: 0.1,
    unit: 'share',
    run: measureStandstill,
  },
];
