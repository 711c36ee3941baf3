import type { Page } from '@playwright/test';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { toolCallSamples } from '#service/agent/samples/tool-calls/tool-call-samples.ts';
import { chat, composer, task } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

const widen = (page: Page) => page.setViewportSize({ width: 1000, height: 600 });
/** A small screen on which everything is enlarged. */
const narrow = (page: Page) => page.setViewportSize({ width: 640, height: 400 });

test('a window that becomes narrow loses nothing of what is written and read in it', async ({
  page,
  service,
  shell: _shell,
}) => {
  const lines = Array.from({ length: 80 }, (_, index) => `Line ${index} of a long report about the tides.\n\n`);
  const { chat_id: id } = service.addChat({ chat_status: ChatStatus.Finished }, [
    { msg_type: MessageType.User, msg_content: 'Tides?' },
    { msg_type: MessageType.Agent, msg_content: lines.join('') },
  ]);
  await widen(page);
  await page.goto(`/chat?id=${id}`);
  const read = chat(page).getByText('Line 40 of');
  const end = chat(page).getByText('Line 79 of');
  await expect(end).toBeInViewport();
  // Until somebody scrolls, a chat that was just opened shows its end.
  await chat(page).hover();
  await page.mouse.wheel(0, -600);
  await expect(end).not.toBeInViewport();
  await read.evaluate((line) => line.scrollIntoView());

  await composer(page).click();
  await page.keyboard.type('high  tide');
  for (let step = 0; step < 5; step += 1) await page.keyboard.press('ArrowLeft');
  await composer(page).evaluate((editor) => {
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File(['picture'], 'map.png', { type: 'image/png' }));
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  });
  await expect(page.getByTitle('map.png')).toBeVisible();
  // An input method is in the middle of a word.
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', { text: 'ne', selectionStart: 2, selectionEnd: 2 });
  await expect(read).toBeInViewport();
  await narrow(page);
  await expect(page.getByRole('button', { name: 'Subagent' })).toBeVisible();
  await keyboard.send('Input.insertText', { text: 'next' });
  await expect(composer(page)).toHaveText('high next tide');
  await expect(page.getByTitle('map.png')).toBeVisible();
  await expect(read).toBeInViewport();
  await page.keyboard.press('Control+Z');
  await expect(composer(page)).toHaveText('high  tide');

  // A dialog stays as well, with what was typed into it.
  await page.setViewportSize({ width: 1400, height: 900 });
  await expect(page.getByRole('button', { name: 'New Task' })).toBeVisible();
  await expect(composer(page)).toBeFocused();
  await widen(page);
  await page.getByRole('button', { name: 'Search' }).first().click();
  const search = page.getByRole('dialog').getByRole('textbox', { name: 'Search' });
  await search.fill('ferry');
  await narrow(page);
  await expect(search).toHaveValue('ferry');
  await expect(search).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('in a narrow window a long text gets a sheet, and the panel opens over the chat when it is asked for', async ({
  page,
  service,
  shell: _shell,
}) => {
  const [step] = toolCallSamples(service.origin, ['terminal']);
  const { chat_id: id } = service.addChat({ chat_status: ChatStatus.Finished }, [
    { msg_type: MessageType.User, msg_content: 'Tides?' },
    { msg_type: MessageType.Agent, msg_content: '', tool_call: step?.call },
  ]);
  await narrow(page);
  await page.goto(`/chat?id=${id}`);
  const panel = page.getByRole('complementary', { name: "Orbisk's Window" });
  await expect(chat(page).getByText('Tides?')).toBeVisible();
  await expect(panel).toBeHidden();

  await composer(page).click();
  for (const word of ['high', 'low', 'ebb', 'flow']) {
    await page.keyboard.type(word);
    await page.keyboard.press('Shift+Enter');
  }
  await page.getByRole('button', { name: 'More room for the text' }).click();
  const sheet = page.getByRole('dialog', { name: 'Your message' });
  await expect(sheet).toBeVisible();
  await page.keyboard.type('slack');
  await expect(composer(page)).toContainText('slack');
  await page.keyboard.press('Escape');
  await expect(sheet).toHaveCount(0);
  await expect(composer(page)).toBeFocused();

  await page.getByRole('button', { name: 'Completed Command Line Execution' }).last().click();
  await expect(panel.getByRole('tab', { name: 'Current Process' })).toBeVisible();
  await panel.getByRole('button', { name: 'Close the workspace panel' }).click();
  await expect(panel).toBeHidden();
  await expect(composer(page)).toContainText('slack');
});

test('a low window leaves more than half of it to the chat, and its menu opens everywhere and goes with each choice', async ({
  page,
  service,
  shell: _shell,
}) => {
  const { chat_id: id } = service.addChat({ chat_title: 'Tides', chat_status: ChatStatus.Finished }, [
    { msg_type: MessageType.User, msg_content: 'Tides?' },
    { msg_type: MessageType.Agent, msg_content: 'High tide was at noon.\n\n'.repeat(20) },
  ]);
  await page.setViewportSize({ width: 683, height: 300 });
  const menu = page.getByRole('complementary', { name: 'Sidebar' });
  const openMenu = page.getByRole('button', { name: 'Open the menu' });

  // This page has the button in a header of its own.
  await page.goto('/experts');
  await openMenu.click();
  await expect(menu.getByRole('button', { name: 'Collapse' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(menu).toHaveAttribute('inert');
  await expect(openMenu).toBeFocused();

  // The menu goes with the first half of a double click; the second opens nothing that lay under it.
  await openMenu.click();
  await page.evaluate(() => {
    const heard: string[] = [];
    Object.assign(globalThis, { heard });
    document.querySelector('main')?.addEventListener('click', ({ type }) => heard.push(type));
  });
  await task(page, 'Tides').dblclick();
  await expect(menu).toHaveAttribute('inert');
  expect(await page.evaluate(() => (globalThis as unknown as { heard: string[] }).heard)).toEqual([]);
  await expect(chat(page).getByText('High tide was at noon.').last()).toBeInViewport();
  await expect.poll(async () => (await chat(page).boundingBox())?.height).toBeGreaterThan(150);
  // The task that is open already is a choice, too.
  await openMenu.click();
  await task(page, 'Tides').click();
  await expect(menu).toHaveAttribute('inert');
  expect(page.url()).toContain(String(id));
});
