import { mkdirSync, writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { editFileCommand } from '#main/modules/file/edit-file.ts';
import { readFileCommand } from '#main/modules/file/read-file.ts';
import { type Measurement, ratio, timed } from './measurement.ts';
import { measureGrowth } from './tool-run.ts';

const SIZE = 50 * 1024 * 1024;

/** A text of 50 MB whose middle holds the place to edit. */
function prepareFile(): string {
  const folder = resolve('.cache/bench');
  mkdirSync(folder, { recursive: true });
  const line = 'A line of the usual length, with 汉字 and a few numbers: 12345.\n';
  const half = line.repeat(SIZE / 2 / Buffer.byteLength(line));
  const path = `${folder}/large.txt`;
  writeFileSync(path, `${half}state: 0\n${half}`);
  return path;
}

async function mustSucceed(answer: Promise<{ success: boolean; error?: string }>) {
  const { success, error } = await answer;
  if (!success) throw new Error(error);
}

const readLines = (file_path: string) => mustSucceed(readFileCommand({ file_path, offset: 400_000 }));

/** Each edit finds what the one before has left. */
function makeEditor(file_path: string) {
  let state = 0;
  return () =>
    mustSucceed(
      editFileCommand({ file_path, old_string: `state: ${state}\n`, new_string: `state: ${(state += 1)}\n` }),
    );
}

function compareToReading(prepare: (path: string) => () => Promise<unknown>) {
  const path = prepareFile();
  const work = prepare(path);
  return ratio(
    () => timed(work),
    () => timed(() => readFile(path)),
  );
}

const growthInSizes = async (prepare: (path: string) => () => Promise<unknown>) =>
  ((await measureGrowth(prepare(prepareFile()))) * 1024 * 1024) / SIZE;

export const measurements: readonly Measurement[] = [
  {
    name: 'Reading 2,000 lines of a 50 MB text, against reading its bytes',
    goal: 2,
    unit: 'times',
    run: () => compareToReading((path) => () => readLines(path)),
  },
  {
    name: 'An edit of a 50 MB text, against reading its bytes',
    goal: 3,
    unit: 'times',
    run: () => compareToReading(makeEditor),
  },
  {
    name: 'Memory that reading takes, against the size of the file',
    goal: 3,
    unit: 'times',
    run: () => growthInSizes((path) => () => readLines(path)),
  },
  {
    name: 'Memory that an edit takes, against the size of the file',
    goal: 3,
    unit: 'times',
    run: () => growthInSizes(makeEditor),
  },
];
