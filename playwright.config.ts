import { defineConfig } from '@playwright/test';
import { CHROMIUM } from './testing/chromium.ts';

export default defineConfig({
  testDir: 'testing/e2e',
  fullyParallel: true,
  workers: 4,
  // For a busy machine: waiting ends when the thing is there, so patience costs nothing.
  timeout: 180_000,
  reporter: [['line'], ['json', { outputFile: '.cache/playwright/results.json' }]],
  outputDir: '.cache/playwright/output',
  expect: { timeout: 30_000 },
  use: { launchOptions: CHROMIUM },
});
