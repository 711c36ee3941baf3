import { defineConfig } from '@playwright/test';
import { CHROMIUM } from './testing/chromium.ts';
import { PATIENCE } from './testing/patience.ts';

export default defineConfig({
  testDir: 'testing/e2e',
  fullyParallel: true,
  workers: 4,
  globalSetup: './testing/build-setup.ts',
  // A busy machine takes its time; what never comes ends sooner, by `PATIENCE`.
  timeout: 600_000,
  // Without a terminal a dot for each test. What tests say shows for the failed ones only.
  quiet: true,
  reporter: [
    [process.stdout.isTTY ? 'line' : 'dot'],
    ['./testing/failure-output.ts'],
    ['json', { outputFile: '.cache/playwright/results.json' }],
  ],
  outputDir: '.cache/playwright/output',
  expect: { timeout: PATIENCE },
  projects: [
    { name: 'application', testIgnore: 'every-screen.spec.ts' },
    { name: 'build of all screens', testMatch: 'every-screen.setup.ts' },
    { name: 'all screens', testMatch: 'every-screen.spec.ts', dependencies: ['build of all screens'] },
  ],
  use: { launchOptions: CHROMIUM, actionTimeout: PATIENCE },
});
