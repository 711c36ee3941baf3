import { makeDeck, publishDeck } from '#service/agent/slide-deck.ts';
import { expect, test } from '#testing/application.ts';
import { composer } from '#testing/chat-page.ts';

test('slides that are not saved go with their tab or the application only if the user wants it', async ({
  application,
}) => {
  const { service } = application;
  const { chat_id: chatId } = service.addChat({ chat_title: 'Slides' });
  const { website_id: websiteId } = publishDeck(service.cloud, chatId, await makeDeck((english) => english, 'en'));
  application.signIn();
  await application.start();
  const home = await application.page('/');
  await expect(composer(home)).toBeVisible({ timeout: 60_000 });
  const address = `/ppt/edit?chatId=${chatId}&websiteId=${websiteId}`;
  await home.evaluate((path) => tabAPI.createTab(path), address);
  const editor = await application.page('/ppt/edit');
  const heading = editor
    .frameLocator('iframe[src*="/ppt/interact"]')
    .locator('iframe:not([hidden])')
    .contentFrame()
    .getByRole('heading', { level: 1 });
  await expect(heading).toBeVisible({ timeout: 60_000 });
  // The browser asks for nothing in a page that nobody has used.
  await editor.getByRole('button', { name: 'Slide 1' }).click();
  await heading.evaluate((element) => element.append('!'));
  await expect(editor.getByRole('button', { name: 'Save' })).toBeEnabled();

  const choose = (answer: string, ...command: string[]) =>
    application.electron.evaluate(
      async (_electron, [given, ...labels]) => {
        const { calls } = standin.testing;
        const asked = () => calls.filter(({ name }) => name === 'dialog.showMessageBoxSync').length;
        const before = asked();
        standin.testing.answerDialogs(given!);
        standin.testing.clickMenu(...labels);
        while (asked() === before) await new Promise((later) => setTimeout(later, 20));
      },
      [answer, ...command],
    );
  await choose('Stay', 'Window', 'Reload');
  await choose('Stay', 'File', 'Close Tab');
  await choose('Stay', 'Window', 'Quit');
  await expect(heading).toHaveText('A harbour for everybody!');
  const closed = editor.waitForEvent('close');
  await choose('Leave', 'File', 'Close Tab');
  await closed;
  await expect(composer(home)).toBeVisible();
});
