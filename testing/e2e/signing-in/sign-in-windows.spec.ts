import type { Page } from '@playwright/test';
import { type Application, expect, test } from '#testing/application.ts';

/** Calls the shell from the tab strip and answers the window that opens, with the answer to come. */
async function openProvider<Answer>(application: Application, call: (page: Page) => Promise<Answer>) {
  const opened = application.nextWindow();
  const answer = call(await application.page('/main'));
  return { window: await opened, answer };
}

test.beforeEach(async ({ application }) => {
  application.signIn();
  await application.start();
  // From here on, a new window is a provider's.
  for (const route of ['/', '/mini-chat'] as const) await application.page(route);
});

test('Google hands over a token, a refusal or nothing', async ({ application }) => {
  const signIn = () => openProvider(application, (page) => page.evaluate(() => desktopAPI.googleOAuth()));

  const allowed = await signIn();
  // The provider's page is a foreign one.
  expect(await allowed.window.evaluate(() => 'desktopAPI' in globalThis)).toBe(false);
  await allowed.window.click('#allow', { noWaitAfter: true });
  expect(await allowed.answer).toMatchObject({ success: true, idToken: expect.stringContaining('.') });

  const refused = await signIn();
  await refused.window.click('#refuse', { noWaitAfter: true });
  expect(await refused.answer).toEqual({ success: false, error: 'access_denied' });

  const closed = await signIn();
  await closed.window.close();
  expect(await closed.answer).toEqual({ success: false, error: 'cancelled' });
});

test('a connector may end its sign-in in a pop-up', async ({ application }) => {
  const { origin } = application.service;
  const callbackUrlPrefix = `${origin}/connector/callback`;
  const authUrl = `${origin}/connector/authorize?state=s7&redirect_uri=${encodeURIComponent(callbackUrlPrefix)}`;
  const { window, answer } = await openProvider(application, (page) =>
    page.evaluate((params) => desktopAPI.mcpOAuth(params), { authUrl, callbackUrlPrefix }),
  );
  const openPopup = async () => {
    const popupOpened = application.nextWindow();
    await window.click('#pop-up');
    return popupOpened;
  };
  const first = await openPopup();
  const second = await openPopup();
  await expect.poll(() => first.isClosed()).toBe(true);
  // Whatever the pages call themselves, the user sees whose they are.
  const titles = () =>
    application.electron.evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows().map((one) => one.getTitle()));
  const title = `MCP Authorization – ${new URL(origin).host}`;
  await expect.poll(async () => (await titles()).filter((text) => text === title)).toHaveLength(2);
  await second.click('#allow', { noWaitAfter: true });
  expect(await answer).toEqual({ success: true, code: expect.any(String), state: 's7' });
  // The code works once: the page behind the callback never saw it.
  expect(application.service.requests.filter(({ path }) => path === '/connector/callback')).toEqual([]);
});

test('a second Supabase sign-in takes the place of the first', async ({ application }) => {
  const { origin } = application.service;
  const redirectUri = `${origin}/supabase/callback`;
  const authUrl = `${origin}/v1/oauth/authorize?redirect_uri=${encodeURIComponent(redirectUri)}`;
  const signIn = () =>
    openProvider(application, (page) =>
      page.evaluate((params) => desktopAPI.supabaseOAuth(params), { authUrl, redirectUri }),
    );
  const first = await signIn();
  const second = await signIn();
  expect(await first.answer).toEqual({ success: false, error: 'cancelled' });
  await second.window.click('#allow', { noWaitAfter: true });
  expect(await second.answer).toEqual({ success: true, code: expect.any(String) });
});
