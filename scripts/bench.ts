import { globSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Measurement } from '../bench/measurement.ts';
import { buildIfChanged } from './last-build.ts';

// `npm run bench`: every measurement in bench/, or those whose file is named after it.
const wanted = process.argv.slice(2);
const files = globSync('bench/*.ts').filter(
  (file) => wanted.length === 0 || wanted.some((name) => file === `bench/${name}.ts`),
);
await buildIfChanged();

let fallsShort = 0;
for (const file of files.sort()) {
  const { measurements = [] } = (await import(resolve(file))) as { measurements?: readonly Measurement[] };
  for (const { name, goal, unit, run } of measurements) {
    const figure = await run();
    const isHeld = figure <= goal;
    if (!isHeld) fallsShort += 1;
    const digits = figure < 10 ? 2 : 0;
    console.log(
      `${name}: ${figure.toFixed(digits)} ${unit}, goal at most ${goal} ${unit}: ${isHeld ? 'held' : 'falls short'}`,
    );
  }
}
process.exit(fallsShort ? 1 : 0);
