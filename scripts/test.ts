import { spawnSync } from 'node:child_process';
import { CHROMIUM } from '../testing/chromium.ts';

// `npm test`: everything that a change must pass, in the order in which it fails fastest.
if (!CHROMIUM.executablePath) {
  console.error('The tests need Chromium: `apt-get install chromium`, or set CHROMIUM to its path.');
  process.exit(1);
}
const started = Date.now();
const env = { TEST_PATIENCE: '60000', ...process.env };
for (const step of ['check', 'unit', 'e2e']) {
  console.log(`\n== ${step}`);
  const { status } = spawnSync('npm', ['run', '--silent', step], {
    stdio: 'inherit',
    env,
    shell: process.platform === 'win32',
  });
  if (status !== 0) {
    console.error(`\n\`npm run ${step}\` failed.`);
    process.exit(status ?? 1);
  }
}
console.log(`\nAll passed in ${Math.round((Date.now() - started) / 1000)} s.`);
