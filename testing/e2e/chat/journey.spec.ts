import type { Page } from '@playwright/test';
import { expect, skipWithoutStandIn, test } from '#testing/application.ts';
import { chat, task, tasks } from '#testing/chat-page.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

const PLAN = 'Plan a trip, as a long answer';
const TIDES = 'Which boat first? Think first';
const QUICK = 'Another long answer, quickly';

async function ask(page: Page, text: string) {
  await expect(page.getByRole('textbox')).toBeFocused();
  await page.keyboard.type(text);
  await page.keyboard.press('Enter');
  await expect(chat(page).getByText(text)).toBeVisible();
}

async function seeWholeAnswer(page: Page) {
  const answer = chat(page);
  await expect(answer.getByRole('heading', { name: 'A weekend in the old harbour town' })).toBeVisible();
  await expect(answer.getByRole('table')).toContainText('Guest house, two nights');
  await expect(answer.getByRole('math').first()).toBeAttached();
  await expect(answer.getByText('def rides_until_worth_it')).toBeAttached();
  await expect(answer.getByText('Shall I turn this into a one-page file')).toBeAttached({ timeout: LONG_PATIENCE });
}

test('from the first start to the next: sign in, give tasks in three places, find all of them again', async ({
  application,
}, testInfo) => {
  skipWithoutStandIn();
  const { electron, service } = { electron: () => application.electron, service: application.service };
  await application.start();

  // The slides
  const slides = await application.page('/onboarding');
  for (const title of ['Deep integration with local files', 'Point it, automate it.']) {
    await expect(slides.getByRole('heading')).toHaveText(title);
    await slides.getByRole('button', { name: 'Next' }).click();
  }
  await slides.getByRole('button', { name: 'Get started' }).click();

  // Signing in, in the system's browser
  const login = await application.page('/login');
  await login.getByRole('button', { name: 'Continue With Google' }).click();
  const [address] = await electron().evaluate(() => standin.testing.waitForCall('shell.openExternal'));
  expect(address).toContain(`${service.origin}/login`);
  await fetch(`${service.origin}/login`, { method: 'POST' });
  const strip = await application.page('/main');
  await expect(strip.getByRole('list').getByRole('button')).toHaveText(['Home']);

  // The first task
  const first = await application.page('/');
  await expect(first.getByRole('heading', { name: /^Good .+, cowork with me!$/ })).toBeVisible();
  await ask(first, PLAN);
  const question = chat(first).getByText(PLAN);
  const place = async () => Math.round((await question.boundingBox())?.y ?? Number.NaN);
  await expect.poll(place).toBeLessThan(90);
  await expect(chat(first).getByRole('heading', { name: 'The plan' })).toBeVisible();
  // Both tasks shall be seen at work, however long the machine takes to open a tab.
  service.pace.chunkDelay = Infinity;

  // Another one in a second tab
  const second = await application.tabOpenedBy(() => strip.getByRole('button', { name: 'New tab' }).click());
  await expect(strip.getByRole('list').getByRole('button', { name: 'Home', exact: true })).toBeVisible();
  await ask(second, TIDES);
  await expect(tasks(second).getByRole('listitem')).toHaveText([TIDES, PLAN]);
  await expect(second.getByRole('button', { name: 'Stop Task' })).toBeVisible();

  // It ends while nobody looks, and says so once.
  await electron().evaluate(({ BrowserWindow }) => {
    const [window] = BrowserWindow.getAllWindows();
    window?.minimize();
    window?.blur();
  });
  service.pace.chunkDelay = 20;
  const notices = () => electron().evaluate(() => standin.testing.notifications.map(({ body }) => body));
  await expect.poll(notices, { timeout: LONG_PATIENCE }).toEqual(expect.arrayContaining([`${TIDES} is now complete.`]));
  await expect.poll(notices, { timeout: LONG_PATIENCE }).toHaveLength(2);
  const at = (await notices()).findIndex((body) => body.startsWith(PLAN));
  await electron().evaluate((_modules, index) => standin.testing.clickNotification(index), at);
  const isMinimized = () => electron().evaluate(({ BrowserWindow }) => BrowserWindow.getAllWindows()[0]?.isMinimized());
  await expect.poll(isMinimized).toBe(false);
  await expect(strip.getByRole('button', { name: PLAN, exact: true })).toHaveAttribute('aria-current', 'page');
  await seeWholeAnswer(first);
  expect(await place()).toBeLessThan(90);
  await first.getByRole('button', { name: 'Go to the end' }).click();
  await expect(question).not.toBeInViewport();

  // A quick one, which moves to the main window
  await electron().evaluate(() => standin.testing.pressGlobalShortcut('Alt+A'));
  const quickInput = await application.page('/mini-chat');
  await ask(quickInput, QUICK);
  await expect(chat(quickInput).getByRole('heading', { name: 'The plan' })).toBeVisible();
  await expect.poll(() => quickInput.evaluate(() => innerHeight)).toBe(680);
  await quickInput.getByRole('button', { name: 'Open in the main window' }).click();
  await expect(chat(first).getByText(QUICK)).toBeVisible();
  await expect.poll(() => quickInput.isClosed()).toBe(true);
  await seeWholeAnswer(first);
  await expect(first.getByRole('button', { name: 'Stop Task' })).toBeHidden();
  await testInfo.attach('window', { body: await application.picture(), contentType: 'image/png' });

  // The next start
  await electron().close();
  await application.start();
  const home = await application.page('/');
  const newStrip = await application.page('/main');
  await expect(newStrip.getByRole('list').getByRole('button')).toHaveText(['Home']);
  // What ended unseen is marked besides.
  await expect(tasks(home).getByRole('listitem')).toContainText([QUICK, TIDES, PLAN]);
  for (const name of [QUICK, PLAN]) {
    await task(home, name).click();
    await expect(chat(home).getByText(name)).toBeVisible();
    await seeWholeAnswer(home);
  }
  await task(home, TIDES).click();
  await expect(chat(home).getByText('so waiting costs it nothing.')).toBeVisible();
  await expect(tasks(home).getByRole('listitem')).toHaveText([QUICK, TIDES, PLAN]);
});
