// For information: how many tests the last `npm test` ran.
import { readFileSync } from 'node:fs';

const read = (path) => JSON.parse(readFileSync(path, 'utf8'));
const units = read('.cache/vitest/results.json').numTotalTests;
const { stats, suites } = read('.cache/playwright/results.json');
const { expected, unexpected, flaky, skipped } = stats;
console.log(`Tests: ${units} of parts, ${expected + unexpected + flaky + skipped} of the whole application.`);

const specsOf = ({ specs = [], suites: inner = [] }) => [...specs, ...inner.flatMap(specsOf)];
for (const { file, line, title, tests } of suites.flatMap(specsOf))
  if (tests.some(({ status }) => status === 'flaky'))
    console.log(`Passed only at the second try: ${file}:${line} ${title}`);
