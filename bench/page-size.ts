import { readFileSync, statSync } from 'node:fs';
import type { PageRoute } from '../contract/routes.ts';
import type { Measurement } from './measurement.ts';

const SCREENS: readonly [route: PageRoute, goal: number][] = [
  ['/main', 0.9],
  ['/login', 0.9],
  ['/onboarding', 0.9],
  ['/', 1.7],
];

/** The scripts that a page names in its head: it needs all of them before it can show itself. */
function megabytes(route: PageRoute): number {
  const page = readFileSync(`out${route}/index.html`, 'utf8');
  const files = new Set(page.match(/(?<=")\/_next\/[^"]+\.js/g));
  return [...files].reduce((sum, file) => sum + statSync(`out${file}`).size, 0) / 1e6;
}

export const measurements: readonly Measurement[] = SCREENS.map(([route, goal]) => ({
  name: `JavaScript that ${route} loads first`,
  goal,
  unit: 'MB',
  run: () => Promise.resolve(megabytes(route)),
}));
