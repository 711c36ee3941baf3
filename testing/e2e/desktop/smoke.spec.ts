import type { Page } from '@playwright/test';
import { expect, test } from '#testing/application.ts';
import { chat, composer, task } from '#testing/chat-page.ts';

// What must work with Electron's own program and with the stand-in: nothing here asks what only one of them tells.

const sent = (page: Page) => chat(page).getByRole('article', { name: 'You' });

test('sign in, write after another window had the focus, quit, and find the task at the next start', async ({
  application,
}) => {
  const TASK = 'Compare the tides';
  await application.start();
  const slides = await application.page('/onboarding');
  for (const title of ['Deep integration with local files', 'Point it, automate it.']) {
    await expect(slides.getByRole('heading')).toHaveText(title);
    await slides.getByRole('button', { name: 'Next' }).click();
  }
  await slides.getByRole('button', { name: 'Get started' }).click();
  const login = await application.page('/login');
  await login.getByRole('button', { name: 'Continue With Google' }).click();
  // Until the application has opened the sign-in page, it asks before it takes a sign-in.
  await expect(login.getByText(/Opening Browser|The browser did not open/)).toBeVisible();
  await fetch(`${application.service.origin}/login`, { method: 'POST' });

  const page = await application.page('/');
  await expect(composer(page)).toBeFocused();
  await application.electron.evaluate(async ({ BrowserWindow }) => {
    const [main] = BrowserWindow.getAllWindows();
    const other = new BrowserWindow({ width: 300, height: 200 });
    other.focus();
    await other.loadURL('about:blank');
    other.close();
    main?.focus();
  });
  await expect.poll(() => page.evaluate(() => document.hasFocus())).toBe(true);
  await expect(composer(page)).toBeFocused();
  await page.keyboard.type(TASK);
  await page.keyboard.press('Enter');
  await expect(sent(page)).toHaveText(TASK);

  const ended = application.electron.waitForEvent('close');
  await application.electron.evaluate(({ app }) => app.quit()).catch(() => {}); // it may end before it answers
  await ended;
  await application.start();
  const home = await application.page('/');
  await task(home, TASK).click();
  await expect(sent(home)).toHaveText(TASK);
});
