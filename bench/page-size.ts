import { readFileSync, statSync } from 'node:fs';
import type { PageRoute } from '../contract/routes.ts';
import { FIRST_MODULES } from '../scripts/first-modules.ts';
import type { Measurement } from './measurement.ts';

interface Chunk {
  readonly file: string;
  readonly imports?: readonly string[];
  readonly name?: string;
  readonly src?: string;
}

const SCREENS: readonly [route: PageRoute, goal: number][] = [
  ['/main', 0.9],
  ['/login', 0.9],
  ['/onboarding', 0.9],
  ['/', 1.7],
];

/** The scripts that a page needs before it can show itself: its entry, its own modules and all that these import. */
function megabytes(route: PageRoute): number {
  const manifest = JSON.parse(readFileSync('out/.vite/manifest.json', 'utf8')) as Record<string, Chunk>;
  const seen = new Set<string>();
  const visit = (key: string) => {
    const chunk = manifest[key];
    if (!chunk || seen.has(key)) return;
    seen.add(key);
    chunk.imports?.forEach(visit);
  };
  const chunks = Object.entries(manifest);
  for (const name of FIRST_MODULES[route] ?? []) {
    const found = chunks.find(([, { src }]) => src === name);
    if (!found) throw new Error(`The build has no module ${name}`);
    visit(found[0]);
  }
  visit('index.html');
  const files = new Set([...seen].map((key) => manifest[key]?.file ?? ''));
  return [...files].reduce((sum, file) => sum + statSync(`out/${file}`).size, 0) / 1e6;
}

export const measurements: readonly Measurement[] = SCREENS.map(([route, goal]) => ({
  name: `JavaScript that ${route} loads first`,
  goal,
  unit: 'MB',
  run: () => Promise.resolve(megabytes(route)),
}));
