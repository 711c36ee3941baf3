import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { chromium, type CDPSession, type Page } from 'playwright';
import { build, preview } from 'vite';
import { buildConstants, readBuildChoice } from '../scripts/build-settings.ts';
import { CHROMIUM } from '../testing/chromium.ts';

const POLICY = { 'content-security-policy': "script-src 'self' 'wasm-unsafe-eval'; object-src 'none'" };
/** Several measurements use the same page. */
const builds = new Map<string, Promise<unknown>>();

/** Builds the page in a folder beside this file and opens it, under the policy that the application's pages have. */
export async function withBuiltPage<T>(
  folder: string,
  work: (page: Page) => Promise<T>,
  headers: Readonly<Record<string, string>> = {},
): Promise<T> {
  const root = fileURLToPath(new URL(folder, import.meta.url));
  const outDir = fileURLToPath(new URL(`../.cache/bench/${folder}`, import.meta.url));
  const shared = {
    root,
    configFile: false,
    logLevel: 'warn',
    worker: { format: 'es' },
    build: { outDir, emptyOutDir: true, chunkSizeWarningLimit: 4000 },
  } as const;
  const built =
    builds.get(folder) ??
    build({
      ...shared,
      define: buildConstants(readBuildChoice()),
      plugins: [react()],
      build: { ...shared.build, target: 'chrome140' },
    });
  builds.set(folder, built);
  await built;
  const server = await preview({
    ...shared,
    preview: { host: '127.0.0.1', port: 0, headers: { ...POLICY, ...headers } },
  });
  const browser = await chromium.launch(CHROMIUM);
  try {
    const page = await browser.newPage();
    await page.goto(server.resolvedUrls?.local[0] ?? '');
    await page.waitForFunction(() => 'bench' in window);
    return await work(page);
  } finally {
    await browser.close();
    await server.close();
  }
}

/** Milliseconds that the main thread of a page has worked; other loads of the machine do not count. */
export async function busyClock(page: Page): Promise<() => Promise<number>> {
  const session: CDPSession = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  return async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0);
  };
}
