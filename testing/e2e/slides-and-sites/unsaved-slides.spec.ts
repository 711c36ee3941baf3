import { makeDeck, publishDeck } from '#service/agent/slide-deck.ts';
import { type Application, expect, skipWithoutStandIn, test } from '#testing/application.ts';
import { composer, say } from '#testing/chat-page.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

/** Two tabs: home, and above it the editor with a letter that is not saved. */
async function openUnsavedSlides(application: Application) {
  const { service } = application;
  const { chat_id: chatId } = service.addChat({ chat_title: 'Slides' });
  const { website_id: websiteId } = publishDeck(service.cloud, chatId, await makeDeck((english) => english, 'en'));
  application.signIn();
  await application.start();
  const home = await application.page('/');
  await expect(composer(home)).toBeVisible({ timeout: LONG_PATIENCE });
  const address = `/ppt/edit?chatId=${chatId}&websiteId=${websiteId}`;
  await home.evaluate((path) => tabAPI.createTab(path), address);
  const editor = await application.page('/ppt/edit');
  const heading = editor
    .frameLocator('iframe[src*="/ppt/interact"]')
    .locator('iframe:not([hidden])')
    .contentFrame()
    .getByRole('heading', { level: 1 });
  await expect(heading).toBeVisible({ timeout: LONG_PATIENCE });
  // The browser asks for nothing in a page that nobody has used.
  await editor.getByRole('button', { name: 'Slide 1' }).click();
  await heading.evaluate((element) => element.append('!'));
  await expect(editor.getByRole('button', { name: 'Save' })).toBeEnabled();
  return { home, editor, heading };
}

test('slides that are not saved go with their tab, the session or the application only if the user wants it', async ({
  application,
}) => {
  skipWithoutStandIn();
  const { home, editor, heading } = await openUnsavedSlides(application);
  const { electron } = application;
  const countQuestions = () =>
    electron.evaluate(() => standin.testing.calls.filter(({ name }) => name === 'dialog.showMessageBoxSync').length);
  const choose = async (answer: 'Leave' | 'Stay', leave: () => Promise<unknown>) => {
    const before = await countQuestions();
    await electron.evaluate((_electron, given) => standin.testing.answerDialogs(given), answer);
    await leave();
    await expect.poll(countQuestions).toBe(before + 1);
  };
  const command = (...labels: string[]) =>
    electron.evaluate((_electron, names) => standin.testing.clickMenu(...names), labels);

  await choose('Stay', () => editor.evaluate(() => void setTimeout(() => location.reload())));
  await choose('Stay', () => command('File', 'Close Tab'));
  await choose('Stay', () => command('Window', 'Quit'));
  await choose('Stay', async () => {
    await home.getByRole('button', { name: /^Account menu/ }).click();
    await home.getByRole('menuitem', { name: 'Logout' }).click();
  });
  await expect(heading).toHaveText('A harbour for everybody!');
  const closed = editor.waitForEvent('close');
  await choose('Leave', () => command('File', 'Close Tab'));
  await closed;
  await expect(composer(home)).toBeVisible();
});

test('slides that are not saved outlive an expired session, and are saved after the next sign-in', async ({
  application,
}) => {
  skipWithoutStandIn();
  const { home, editor, heading } = await openUnsavedSlides(application);
  const { service, electron } = application;
  service.plan({ path: 'send_msg', trouble: 401 });
  const closed = home.waitForEvent('close');
  await say(home, 'Plan a trip');
  const login = await application.page('/login');
  await closed;
  await expect(login.getByText('Your session has expired.')).toBeVisible();
  await login.getByRole('button', { name: 'Continue With Google' }).click();
  await electron.evaluate(() => standin.testing.waitForCall('shell.openExternal'));
  const signedIn = login.waitForEvent('close');
  await fetch(`${service.origin}/login`, { method: 'POST' });
  await signedIn;

  await expect(editor.getByRole('button', { name: /^Account menu/ })).toBeVisible();
  await expect(heading).toHaveText('A harbour for everybody!');
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(editor.getByText('PPT saved successfully')).toBeVisible();
  await expect(editor.getByRole('button', { name: 'Save' })).toBeDisabled();
  // The shell hears of it a moment later, and until then it would ask before it ends.
  await electron.evaluate(() => standin.testing.answerDialogs('Leave'));
});
