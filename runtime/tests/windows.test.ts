import { hostname } from 'node:os';
import { expect, test } from 'vitest';
import { findPage, startApplication } from './start-application.ts';

test('an Electron program with stacked views runs unchanged, driven by Playwright', async () => {
  const application = await startApplication();
  const strip = await findPage(application, '/strip.html');
  const tab = await findPage(application, '/tab.html?tab=0');

  // Strip -> main process -> event back to the strip
  await strip.getByRole('button', { name: 'Tab 0' }).click();
  await strip.locator('button:disabled').waitFor();

  // The synchronous query of the preload script, with a date in its answer
  expect(await tab.locator('#system').textContent()).toBe(`linux ${new Date().getFullYear()}`);

  // An invoke and back; the main process knows who asks
  await tab.locator('#name').fill('Ada');
  await tab.getByRole('button', { name: 'Greet' }).click();
  expect(await tab.getByText('Hello').textContent()).toBe('Hello Ada, you are app://./tab.html?tab=0');

  // A menu's key that the page takes for itself, however late it listens, is not the menu's
  await application.evaluate(({ Menu }) => {
    const click = () => standin.testing.calls.push({ name: 'menu', args: [] });
    Menu.setApplicationMenu(Menu.buildFromTemplate([{ label: 'New', submenu: [{ accelerator: 'Ctrl+K', click }] }]));
  });
  const taking = await tab.evaluateHandle(() => {
    const listening = new AbortController();
    addEventListener('keydown', (event) => event.preventDefault(), { signal: listening.signal });
    return listening;
  });
  await tab.keyboard.press('Control+k');
  await taking.evaluate((listening) => listening.abort());
  await tab.keyboard.press('Control+k');
  await expect.poll(() => application.evaluate(() => standin.testing.calls.length)).toBe(1);
  await application.evaluate(({ Menu }) => Menu.setApplicationMenu(null));

  // The whole window: strip, active tab, the site that can't be framed, and the overlay through which it shines
  const points = {
    strip: [500, 20],
    tab: [300, 400],
    site: [700, 400],
    clearOverlay: [700, 600],
    blueOverlay: [940, 610],
  };
  const colors = await application.evaluate(async ({ BrowserWindow, nativeImage }, where) => {
    const picture = await standin.testing.captureWindow(BrowserWindow.getAllWindows()[0]!);
    const image = nativeImage.createFromBuffer(Buffer.from(picture, 'base64'));
    const colorAt = ([x, y]: number[]) => {
      const dot = image.crop({ x: x!, y: y!, width: 1, height: 1 });
      return dot.toBitmap().toString('hex').slice(0, 6);
    };
    return Object.fromEntries(Object.entries(where).map(([name, point]) => [name, colorAt(point)]));
  }, points);
  // Blue, green, red, as Electron gives them
  const expected = { strip: '443333', tab: 'cceeff', site: 'ccffcc', clearOverlay: 'ccffcc', blueOverlay: 'e7775f' };
  expect(colors).toEqual(expected);

  // Other sites can reach the server of our pages, but get nothing
  const outside = await findPage(application, '/');
  expect((await outside.goto(strip.url()))!.status()).toBe(403);
  // The name under which Chromium knows local files is no address
  await expect(outside.goto('http://file.localhost/etc/hostname')).rejects.toThrow('ERR_ABORTED');
  expect(await outside.content()).not.toContain(hostname());
});
