import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, skipWithoutStandIn, test } from '#testing/application.ts';

const originOf = (server: Server) => `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

async function listen(answer: Parameters<typeof createServer>[1]): Promise<Server> {
  const server = createServer(answer);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return server;
}

test('no link puts a foreign page behind the bridge', async ({ application }) => {
  skipWithoutStandIn();
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const foreign = await listen((_request, response) => response.end('<title>Foreign</title>'));
  const address = `${originOf(foreign)}/page`;

  await tab.evaluate((url) => void (location.href = url), address);
  await tab.evaluate((url) => void window.open(url), address);
  expect(await tab.evaluate((url) => tabAPI.createTab(url), address)).toMatchObject({ success: false });

  const calls = () => application.electron.evaluate(() => standin.testing.calls);
  await expect
    .poll(async () => (await calls()).filter(({ name }) => name === 'shell.openExternal').map(({ args }) => args[0]))
    .toEqual([address, address, address]);
  for (const page of application.electron.windows()) expect(page.url()).not.toContain(address);
  foreign.close();
});

test('words that slip into a page as code do not run beside the bridge', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const refused = await tab.evaluate(async () => {
    const refusal = new Promise<string>((resolve) => {
      document.addEventListener('securitypolicyviolation', ({ violatedDirective }) => resolve(violatedDirective));
    });
    document.body.insertAdjacentHTML('beforeend', '<img src="/missing.png" onerror="document.title = \'taken over\'">');
    return refusal;
  });
  expect(refused).toBe('script-src-attr');
  expect(await tab.title()).not.toBe('taken over');
});

test('what is built under a name of its own is fetched once, and a page each time', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const kept = await tab.evaluate(async () => {
    const script = document.querySelector<HTMLScriptElement>('script[type=module]')?.src ?? '';
    const answers = await Promise.all([script, '/', '/assets/logo/favicon_v2.ico'].map((address) => fetch(address)));
    return answers.map(({ headers }) => headers.get('cache-control'));
  });
  expect(kept).toEqual(['max-age=31536000, immutable', null, null]);
});

test('a page that the agent wrote runs, but reaches nothing of ours and takes no keys', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const composer = tab.getByRole('textbox').first();
  await composer.click();
  const text = `<!-- made by an agent --><!DOCTYPE html><html lang="en"><head><title>Game</title></head><body><input><script>
    document.querySelector('input').focus();
    localStorage.best = 7;
    sessionStorage.setItem('name', 'Ada');
    document.cookie = 'seen=yes; path=/';
    const bridge = (() => { try { return typeof parent.desktopAPI } catch { return 'out of reach' } })();
    const found = [localStorage.getItem('best'), localStorage.length, sessionStorage.name, localStorage.getItem('none'), document.cookie];
    parent.postMessage({ found, bridge, origin, mode: document.compatMode, language: document.documentElement.lang }, '*');
  </script></body></html>`;
  const answer = await tab.evaluate(async (page) => {
    const served = await fileToolAPI.serve({ text: page });
    if (!served.success) throw new Error(served.error);
    const said = new Promise((resolve) => addEventListener('message', ({ data }) => resolve(data)));
    const frame = document.createElement('iframe');
    frame.src = served.url;
    frame.sandbox.add('allow-scripts');
    document.body.append(frame);
    return { url: served.url, said: await said };
  }, text);
  expect(answer.said).toEqual({
    found: ['7', 1, 'Ada', null, 'seen=yes'],
    bridge: 'out of reach',
    origin: 'null',
    mode: 'CSS1Compat',
    language: 'en',
  });
  await expect(composer).toBeFocused();

  expect(await tab.evaluate((url) => tabAPI.createTab(url), answer.url)).toMatchObject({ success: false });
  // The page is on a host of its own, so ours sees of it only that it speaks.
  const speaks = (url: string) =>
    new Promise<boolean>((resolve) => {
      const frame = document.createElement('iframe');
      frame.src = url;
      frame.sandbox.add('allow-scripts');
      frame.addEventListener('load', () => setTimeout(resolve, 500, false));
      addEventListener('message', ({ source }) => source === frame.contentWindow && resolve(true));
      document.body.append(frame);
    });
  await expect.poll(() => tab.evaluate(speaks, answer.url)).toBe(true);
  await tab.reload();
  await expect.poll(() => tab.evaluate(speaks, answer.url)).toBe(false);
});

test('the clipboard is for our own pages; a foreign one may still fill the screen', async ({ application }) => {
  application.signIn();
  await application.start();
  const foreign = await listen((_request, response) => response.end('<title>Foreign</title>'));
  const uses = () =>
    navigator.permissions.query({ name: 'clipboard-write' as PermissionName }).then(({ state }) => state);
  expect(await (await application.page('/')).evaluate(uses)).toBe('granted');

  await application.page('/mini-chat');
  const opened = application.nextWindow();
  await application.electron.evaluate(({ BrowserWindow }, url) => new BrowserWindow().loadURL(url), originOf(foreign));
  const page = await opened;
  await page.waitForURL(originOf(foreign));
  expect(await page.evaluate(uses)).toBe('denied');
  const fill = () =>
    Promise.race([
      document.documentElement.requestFullscreen().then(() => 'full'),
      new Promise((resolve) => setTimeout(resolve, 5000, 'no answer')),
    ]);
  // While it is busy drawing, Chromium now and then forgets such a request.
  await expect(async () => {
    await page.reload();
    await page.locator('html').click();
    expect(await page.evaluate(fill)).toBe('full');
  }).toPass();
  foreign.close();
});

test('a request that is sent to another host leaves the token behind', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  const elsewhere = await listen((request, response) => {
    response.setHeader('content-type', 'application/json');
    response.end(JSON.stringify(request.headers));
  });
  const service = await listen((request, response) => {
    const isFirst = request.url === '/first';
    response.writeHead(302, { location: isFirst ? '/second' : originOf(elsewhere) }).end(request.headers.token);
  });

  const headers = { token: 'secret', yy: 'signature', 'x-signature': 'signature', 'x-share-id': '7' };
  const url = `${originOf(service)}/first`;
  const answer = await tab.evaluate((options) => desktopAPI.proxyFetch(options), { url, headers });
  expect(answer).toMatchObject({ ok: true, data: { 'x-share-id': '7' } });
  for (const name of ['token', 'yy', 'x-signature']) expect(answer.data).not.toHaveProperty(name);
  service.close();
  elsewhere.close();
});

test('after signing out the login window is the only one, and no tab goes on working', async ({ application }) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await tab.evaluate(() => void desktopAPI.logout());
  await application.page('/login');
  await expect.poll(() => application.electron.windows().length).toBe(1);
  expect(tab.isClosed()).toBe(true);
});
