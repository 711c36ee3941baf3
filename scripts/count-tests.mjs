// For information: how many tests the last `npm test` ran.
import { readFileSync } from 'node:fs';

const read = (path) => JSON.parse(readFileSync(path, 'utf8'));
const units = read('.cache/vitest/results.json').numTotalTests;
const { expected, unexpected, flaky, skipped } = read('.cache/playwright/results.json').stats;
console.log(`Tests: ${units} of parts, ${expected + unexpected + flaky + skipped} of the whole application.`);
