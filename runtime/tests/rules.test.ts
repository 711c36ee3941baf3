import { expect, test } from 'vitest';
import { findPage, startApplication } from './start-application.ts';

// Where Electron is less kind than one would think, an application that relies on kindness has to fail here, too.

test('keys from the DevTools session of a page never reach the menu', async () => {
  const application = await startApplication();
  const tab = await findPage(application, '/tab.html?tab=1');
  await application.evaluate(async ({ Menu, webContents }) => {
    const click = () => standin.testing.calls.push({ name: 'menu', args: [] });
    Menu.setApplicationMenu(Menu.buildFromTemplate([{ label: 'Tab', submenu: [{ accelerator: 'Ctrl+W', click }] }]));
    const { debugger: devtools } = webContents.getAllWebContents().find((page) => page.getURL().startsWith('http:'))!;
    devtools.attach('1.3');
    const key = { key: 'w', code: 'KeyW', windowsVirtualKeyCode: 87, modifiers: 2 };
    for (const type of ['rawKeyDown', 'keyUp']) await devtools.sendCommand('Input.dispatchKeyEvent', { type, ...key });
  });
  await tab.keyboard.press('Control+w');
  await expect.poll(() => application.evaluate(() => standin.testing.calls.length)).toBe(1);
});

test('a window gives the keys to its own page, and ends with that page alone', async () => {
  const application = await startApplication();
  const strip = await findPage(application, '/strip.html');
  await findPage(application, '/overlay.html');
  const focused = await application.evaluate(({ BrowserWindow, webContents }) => {
    const [window] = BrowserWindow.getAllWindows();
    webContents.getAllWebContents().at(-1)!.focus();
    window!.blur();
    window!.focus();
    return webContents.getFocusedWebContents() === window!.webContents;
  });
  expect(focused).toBe(true);

  // A page that somebody has touched may keep its window.
  await strip.getByRole('button', { name: 'Tab 0' }).click();
  await strip.evaluate(() => (onbeforeunload = (event) => event.preventDefault()));
  const told = await application.evaluate(async ({ app, BrowserWindow, webContents }) => {
    app.on('window-all-closed', () => {});
    const [window] = BrowserWindow.getAllWindows() as [Electron.BrowserWindow];
    const { webContents: page, contentView } = window;
    const [view] = contentView.children as [Electron.WebContentsView];
    const { webContents: tab } = view;
    const prevented = new Promise((resolve, reject) => {
      page.once('will-prevent-unload', resolve);
      window.once('closed', () => reject(new Error('The window has closed although its page objects')));
    });
    window.close();
    await prevented;
    const stays = !window.isDestroyed();

    const unanswered = tab.executeJavaScript('new Promise(() => {})').catch(({ message }: Error) => message);
    tab.close();
    let message = '';
    try {
      contentView.addChildView(view);
    } catch (error) {
      message = (error as Error).message;
    }

    const closed = new Promise<void>((resolve) => window.once('closed', () => resolve()));
    page.on('will-prevent-unload', (event) => event.preventDefault());
    window.close();
    await closed;
    const left = await Promise.all(webContents.getAllWebContents().map((one) => one.executeJavaScript('1 + 1')));
    return { stays, message, left, answer: await unanswered };
  });
  expect(told).toEqual({
    stays: true,
    message: "Can't add a destroyed child view to a parent view",
    left: [2, 2, 2],
    answer: expect.stringContaining('the page has gone'),
  });
});
