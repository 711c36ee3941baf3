import { defineConfig } from '@playwright/test';
import { CHROMIUM } from './testing/chromium.ts';

export default defineConfig({
  testDir: 'testing/e2e',
  fullyParallel: true,
  workers: 4,
  timeout: 60_000,
  reporter: [['line'], ['json', { outputFile: '.cache/playwright/results.json' }]],
  outputDir: '.cache/playwright/output',
  expect: { timeout: 15_000 },
  use: { launchOptions: CHROMIUM },
});
