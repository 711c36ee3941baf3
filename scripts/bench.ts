import { globSync } from 'node:fs';
import { basename, resolve } from 'node:path';
import type { Measurement } from '../bench/measurement.ts';
import { failPlainly } from './fail-plainly.ts';
import { buildIfChanged } from './last-build.ts';

/** Runs a measurement, prints its line, and says whether the goal was held. */
async function measure({ name, goal, unit, run }: Measurement): Promise<boolean> {
  const figure = await run().catch((error: unknown) => console.error(`${name}: could not be measured:`, error));
  if (figure === undefined) return false;
  const isHeld = figure <= goal;
  const digits = figure < 10 ? 2 : 0;
  console.log(
    `${name}: ${figure.toFixed(digits)} ${unit}, goal at most ${goal} ${unit}: ${isHeld ? 'held' : 'falls short'}`,
  );
  return isHeld;
}

// `npm run bench`: every measurement in bench/, or those of the files that are named after it.
async function bench(wanted: readonly string[]): Promise<number> {
  const all = globSync('bench/*.ts').map((file) => basename(file, '.ts'));
  const unknown = wanted.find((name) => !all.includes(name));
  if (unknown) throw new Error(`There is no bench/${unknown}.ts`);
  await buildIfChanged();

  let fallsShort = 0;
  for (const name of (wanted.length ? wanted : all).toSorted()) {
    const { measurements = [] } = (await import(resolve(`bench/${name}.ts`))) as {
      measurements?: readonly Measurement[];
    };
    for (const measurement of measurements) if (!(await measure(measurement))) fallsShort += 1;
  }
  return fallsShort ? 1 : 0;
}

process.exit(await bench(process.argv.slice(2)).catch(failPlainly));
