import { spawnSync } from 'node:child_process';

// `npm test`: everything that a change must pass, in the order in which it fails fastest.
const started = Date.now();
const env = { TEST_PATIENCE: '150000', ...process.env };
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
