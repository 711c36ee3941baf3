import { expect, test } from 'vitest';
import { findPage, startApplication } from './start-application.ts';

test('the application acts on a view while somebody types into another', async () => {
  const application = await startApplication();
  const tab = await findPage(application, '/tab.html?tab=1');
  const site = await findPage(application, '/');
  await site.evaluate(() => {
    document.body.innerHTML = '<input style="position: absolute; left: 0; top: 0; width: 200px; height: 50px">';
  });
  await tab.locator('#name').fill('');
  await tab.evaluate(() => addEventListener('blur', () => (document.title = 'blurred')));
  const typing = tab.keyboard.type('The letters of one go here, ', { delay: 20 });
  await application.evaluate(async ({ webContents }) => {
    const { debugger: devtools } = webContents.getAllWebContents().find((page) => page.getURL().startsWith('http:'))!;
    devtools.attach('1.3');
    await devtools.sendCommand('Emulation.setFocusEmulationEnabled', { enabled: true });
    const mouse = { button: 'left', clickCount: 1, x: 50, y: 25 };
    for (const type of ['mousePressed', 'mouseReleased'])
      await devtools.sendCommand('Input.dispatchMouseEvent', { type, ...mouse });
    for (const key of 'there')
      await devtools.sendCommand('Input.dispatchKeyEvent', { type: 'keyDown', key, text: key });
  });
  await typing;
  await tab.keyboard.type('all of them');
  expect(await tab.locator('#name').inputValue()).toBe('The letters of one go here, all of them');
  expect(await site.locator('input').inputValue()).toBe('there');
  expect(await tab.title()).not.toBe('blurred');
});

test('a view goes back as often as it went on, and stays when its page wants to', async () => {
  const application = await startApplication();
  await findPage(application, '/overlay.html');
  const visited = await application.evaluate(async ({ webContents }) => {
    const view = webContents.getAllWebContents().find((page) => page.getURL().startsWith('http:'))!;
    // Its history begins with the first page that has loaded.
    while (view.isLoading() || view.navigationHistory.length() !== 1)
      await new Promise((later) => setTimeout(later, 20));
    const addresses = ['a', 'b', 'c'].map((name) => new URL(name, view.getURL()).href);
    const pathOf = () => new URL(view.getURL()).pathname;
    for (const address of addresses) await view.loadURL(address);
    const paths = [pathOf()];
    for (const _ of addresses) {
      const left = view.getURL();
      view.navigationHistory.goBack();
      while (view.getURL() === left || view.isLoading()) await new Promise((later) => setTimeout(later, 20));
      await view.executeJavaScript('1'); // one turn, in which the history comes
      paths.push(pathOf());
    }
    for (const _ of ['a', 'b']) view.navigationHistory.goForward(); // as somebody who clicks twice
    while (pathOf() !== '/b' || view.isLoading()) await new Promise((later) => setTimeout(later, 20));
    const refuse = 'onbeforeunload = (event) => event.preventDefault(); open("", "_self"); document.body.click()';
    await view.executeJavaScript(refuse, true);
    paths.push(await view.loadURL(addresses[0]!).then(pathOf, () => 'stayed'));
    view.on('will-prevent-unload', (event) => event.preventDefault());
    await view.loadURL(addresses[0]!);
    return [...paths, pathOf()];
  });
  expect(visited).toEqual(['/c', '/b', '/a', '/', 'stayed', '/a']);
});

test('a view tells of its own page only, not of what it shows until that comes', async () => {
  const application = await startApplication();
  await findPage(application, '/overlay.html');
  const told = await application.evaluate(async ({ BrowserWindow, protocol, WebContentsView }) => {
    let answer!: () => void;
    const isAsked = new Promise<void>((asked) => {
      const hold = () =>
        new Promise<Response>((resolve) => {
          answer = () => resolve(new Response('late', { headers: { 'content-type': 'text/html' } }));
          asked();
        });
      protocol.handle('app', ({ url }) => (url.endsWith('/late.html') ? hold() : new Response(null, { status: 404 })));
    });
    const view = new WebContentsView();
    const { webContents: page } = view;
    const events: string[] = [];
    for (const name of ['did-start-loading', 'did-navigate', 'dom-ready', 'did-finish-load', 'did-stop-loading'])
      page.on(name as 'dom-ready', () => events.push(name));
    BrowserWindow.getAllWindows()[0]!.contentView.addChildView(view);
    const loaded = page.loadURL('app://./late.html');
    await isAsked;
    const before = [...events, page.isLoading()];
    answer();
    await loaded;
    const text = await page.executeJavaScript('document.body.textContent');
    return { before, text, events, history: page.navigationHistory.getAllEntries().map(({ url }) => url) };
  });
  expect(told).toEqual({
    before: ['did-start-loading', true],
    text: 'late',
    events: ['did-start-loading', 'did-navigate', 'dom-ready', 'did-finish-load', 'did-stop-loading'],
    history: ['app://./late.html'],
  });
});

test('a page keeps hold of the windows that it has opened empty', async () => {
  const application = await startApplication();
  await findPage(application, '/overlay.html');
  const site = await findPage(application, '/');
  const wereClosed = await site.evaluate(async () => {
    const later = () => new Promise((resolve) => setTimeout(resolve, 500));
    const opened = Array.from({ length: 5 }, () => open('')!);
    await later();
    const closed = opened.map((one) => one.closed);
    opened[3]!.location.href = '/bill';
    opened[4]!.close();
    while (!opened[4]!.closed) await later();
    return [...closed, opened[3]!.closed];
  });
  expect(wereClosed).toEqual(Array(6).fill(false));
  await findPage(application, '/bill');
  expect(await application.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().length)).toBe(5);
});
