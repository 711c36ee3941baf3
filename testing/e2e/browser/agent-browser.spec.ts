import { expect, test } from '#testing/application.ts';
import { chat, composer, say } from '#testing/chat-page.ts';

const SENTENCE = 'While you are in the shop, I write down what else we need for the weekend at the harbour. ';

test('the agent shops while the user writes; at the sign-in they take over, and give the browser back', async ({
  application,
}) => {
  application.signIn();
  await application.start();
  const tab = await application.page('/');
  await say(tab, 'Shop for me');
  await tab.getByRole('button', { name: 'Close the workspace panel' }).click();

  // The agent works on unseen. Nothing of what it types and presses reaches the user's text, and the other way round.
  await composer(tab).click();
  const takeOver = chat(tab).getByRole('button', { name: 'Take Over' });
  const isOver = takeOver.or(chat(tab).getByText('I got stuck in the browser'));
  let text = '';
  while (!(await isOver.isVisible())) {
    await tab.keyboard.type(SENTENCE, { delay: 10 });
    text += SENTENCE;
  }
  await expect(chat(tab)).not.toContainText('I got stuck in the browser');
  await expect(composer(tab)).toHaveText(text.trim());
  await expect(chat(tab).getByText('Now the shop wants a password')).toBeVisible();

  await takeOver.click();
  await expect(chat(tab).getByText('You have control of the AI window')).toBeVisible();
  await expect(tab.getByRole('button', { name: 'Back', exact: true })).toBeEnabled();
  await expect(tab.getByRole('button', { name: 'Forward', exact: true })).toBeDisabled();
  const shop = application.electron.windows().find((page) => page.url().includes('/shop/sign-in'));
  await shop?.getByLabel('Name').click();
  // A test's click is not the system's, and leaves the keys to the page that had them.
  const focusShop = () =>
    application.electron.evaluate(({ webContents }) => {
      const page = webContents.getAllWebContents().find((one) => one.getURL().includes('/shop/sign-in'));
      page?.focus();
      return page?.isFocused();
    });
  await expect.poll(focusShop).toBe(true);
  await shop?.keyboard.type('Robin');
  await shop?.keyboard.press('Tab');
  await shop?.keyboard.type('high-water-7');
  // A tab that began anew would lose it.
  await application.electron.evaluate(async () => {
    standin.testing.answerDialogs('Stay');
    standin.testing.clickMenu('Window', 'Reload');
    await standin.testing.waitForCall('dialog.showMessageBoxSync');
  });
  await shop?.getByRole('button', { name: 'Sign in' }).click();
  // The address of the sign-in page ends with it, too.
  await shop?.waitForURL(({ pathname }) => pathname === '/shop/checkout');
  await chat(tab).getByRole('button', { name: 'End Takeover' }).click();

  await expect(chat(tab).getByText('the last click, “Order and pay”, is yours')).toBeVisible();
  await expect(composer(tab)).toHaveText(text.trim());
  const told = application.service.requests.filter(({ path }) => path.endsWith('report_tool_result'));
  expect(told.map(({ body }) => body.toString()).join()).not.toContain('high-water-7');
});
