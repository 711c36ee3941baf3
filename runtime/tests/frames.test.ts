import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { findPage, startApplication } from './start-application.ts';

const FIELD = '<body style="margin: 0"><input style="width: 100px; height: 50px">';

/** Answers an address of another site than the fixture's pages. */
async function serveField() {
  const server = createServer((_request, response) => {
    response.setHeader('content-type', 'text/html').end(FIELD);
  });
  onTestFinished(() => void server.close());
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  return `http://localhost:${(server.address() as AddressInfo).port}/`;
}

test.each(['of the same site', 'of another site'])('keys and text reach a frame %s', async (site) => {
  const application = await startApplication();
  const tab = await findPage(application, '/tab.html?tab=1');
  const page = await findPage(application, '/');
  const source = site === 'of another site' ? { src: await serveField() } : { srcdoc: FIELD };
  await page.evaluate((attributes) => {
    document.body.innerHTML = '<iframe style="position: absolute; left: 0; top: 0; border: 0"></iframe>';
    Object.assign(document.querySelector('iframe')!, attributes);
  }, source);
  const field = page.frameLocator('iframe').locator('input');
  await field.waitFor();
  await application.evaluate(async ({ webContents }) => {
    const { debugger: devtools } = webContents.getAllWebContents().find((one) => one.getURL().startsWith('http:'))!;
    devtools.attach('1.3');
    await devtools.sendCommand('Emulation.setFocusEmulationEnabled', { enabled: true });
  });
  await tab.locator('#name').fill('');
  await application.evaluate(async ({ webContents }) => {
    const { debugger: devtools } = webContents.getAllWebContents().find((one) => one.getURL().startsWith('http:'))!;
    const mouse = { button: 'left', clickCount: 1, x: 50, y: 25 };
    for (const type of ['mousePressed', 'mouseReleased'])
      await devtools.sendCommand('Input.dispatchMouseEvent', { type, ...mouse });
    await devtools.sendCommand('Input.insertText', { text: '41' });
    for (const key of '12') await devtools.sendCommand('Input.dispatchKeyEvent', { type: 'keyDown', key, text: key });
  });
  await tab.keyboard.type('mine');
  await expect.poll(() => field.inputValue()).toBe('4112');
  await expect.poll(() => tab.locator('#name').inputValue()).toBe('mine');
});

test('a request names the frame that asks, which has the origin of its page when it was written in place', async () => {
  const application = await startApplication();
  const page = await findPage(application, '/');
  await application.evaluate(({ webContents }) => {
    const contents = webContents.getAllWebContents().find((one) => one.getURL().startsWith('http:'))!;
    contents.session.webRequest.onBeforeRequest({ urls: ['*://*/asked'] }, ({ frame }, answer) => {
      const isOfPage = frame?.origin === contents.mainFrame.origin;
      Object.assign(globalThis, { asked: [frame?.url, isOfPage, frame?.parent?.url === contents.getURL()] });
      answer({});
    });
  });
  await page.evaluate(() => {
    document.body.innerHTML = '<iframe></iframe>';
    // The hook may be there only for the second request.
    document.querySelector('iframe')!.srcdoc = '<script>setInterval(() => (new Image().src = "/asked"), 100)</script>';
  });
  const asked = () => application.evaluate(() => (globalThis as { asked?: unknown }).asked);
  await expect.poll(asked).toEqual(['about:srcdoc', true, true]);
});
