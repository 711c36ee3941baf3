import path from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Browser } from '../browser/browser.ts';
import type { Session } from '../browser/devtools.ts';
import { prepareProfile } from '../browser/profile.ts';
import { startLoopbackServer } from '../server/loopback-server.ts';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';

// The runtime stands on developer features of Chromium that an update may rename or drop. Each test here is one of them:
// the first that fails names the line to look at in browser/chromium.ts.

const folder = mkdtempSync(path.join(tmpdir(), 'runtime-chromium-'));
let browser: Browser;
let host: Session;
let view: Session;

beforeAll(() => {
  process.env['RUNTIME_CACHE'] = path.join(folder, 'cache'); // so that the host page is really installed
});
afterAll(async () => {
  await browser?.close();
  rmSync(folder, { recursive: true, force: true, maxRetries: 10, retryDelay: 100 });
});

test('SWITCHES.features and INSTALL_HOST_PAGE: the host page can be installed', async () => {
  const port = await startLoopbackServer(
    () => new Response('<title>served</title>', { headers: { 'content-type': 'text/html' } }),
  );
  const profile = path.join(folder, 'profile');
  const { hostOrigin } = await prepareProfile(profile, port);
  expect(hostOrigin).toMatch(/^isolated-app:/);
  browser = new Browser({ profile, port, isHeadless: true });
  browser.hostOrigin = hostOrigin;
});

test('SWITCHES.pipe: Chromium answers without an open port', () => browser.start());

test('SWITCHES.features, UnframedIwa: the host page fills its window', async () => {
  host = await browser.openHostWindow(1, { left: 0, top: 0, width: 808, height: 608 });
  expect(await host.evaluate(() => [innerWidth, innerHeight])).toEqual([800, 600]);
});

test(
  'SWITCHES.features, IsolatedWebAppDevMode: a view in <controlledframe> is a page of its own',
  { timeout: 60_000 },
  async () => {
    const frame = { id: 'view', partition: 'persist:test', startPage: 'about:blank' };
    const place = { ...frame, x: 0, y: 0, width: 400, height: 300, isVisible: true, radius: 0 };
    const attached = browser.attachView('view');
    await host.evaluate((one) => globalThis.host.arrange([one]), place);
    view = await attached;
    await expect.poll(() => view.evaluate(() => [window === top, innerWidth])).toEqual([true, 400]);
  },
);

test('SWITCHES.noAutomationMark: sites are not told of automation', async () => {
  expect(await view.evaluate(() => navigator.webdriver)).toBe(false);
});

test('the view can be pictured as part of its window', async () => {
  const { data } = await host.send('Page.captureScreenshot');
  expect(Buffer.from(data, 'base64').readUInt32BE(16)).toBe(800);
});
