import type { Page } from '@playwright/test';
import type { SendMessageRequest } from '#contract/records/chat.ts';
import { INSTANT } from '#service/start-service.ts';
import { findBarriers } from '#testing/barriers.ts';
import { chat, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

const refusal = (status_msg: string) => ({ status_code: 7, status_msg });

async function openTools(page: Page, name: string) {
  await page.getByRole('button', { name: 'Tools', exact: true }).click();
  await page.getByRole('menuitem', { name, exact: true }).press('Enter');
}
const openManager = async (page: Page) => {
  await openTools(page, 'Subagent');
  // The list above it may still be loading, and a key finds only what keeps its place.
  await page.getByRole('menuitem', { name: 'Manage Subagents' }).click();
};

test.beforeEach(({ service, shell: _shell }) => void Object.assign(service.pace, INSTANT));

test('a sub-agent is written, used by the next task, and deleted; what was typed outlives every refusal', async ({
  page,
  service,
}) => {
  await page.goto('/');
  await openManager(page);
  await page.getByRole('button', { name: 'Add Subagent' }).click();
  const form = page.getByRole('dialog', { name: 'Create Subagent' });
  const prompt = 'Read every clause.\n'.repeat(50);
  await expect(form.getByLabel('Name')).toBeFocused();
  await form.getByLabel('Name').fill('Reviewer');
  await form.getByLabel('System Prompt').fill(prompt);
  await form.getByRole('button', { name: 'Confirm' }).click();
  await expect(form.getByText('Subagent description is required')).toBeVisible();
  await expect(form.getByLabel('Description')).toBeFocused();
  await page.keyboard.type('Reviews contracts');
  await form.getByRole('checkbox', { name: /Google Maps/ }).check();

  service.plan({ path: 'subagent/create', trouble: refusal('Not now') });
  await form.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Not now')).toBeVisible();
  await form.getByRole('button', { name: 'close' }).click();
  await page.getByRole('dialog', { name: 'Discard your changes?' }).getByRole('button', { name: 'Cancel' }).click();
  await expect(form.getByLabel('System Prompt')).toHaveValue(prompt);
  await form.getByRole('button', { name: 'Confirm' }).click();

  const manager = page.getByRole('dialog', { name: 'Manage Subagent' });
  const card = manager.getByRole('listitem').filter({ hasText: 'Reviews contracts' });
  await card.getByRole('button', { name: '3 Tools Enabled' }).click();
  await expect(card.getByRole('listitem')).toHaveText(['File Operation', 'Code Execution', 'Google Maps']);

  service.plan({ path: 'subagent/generate', trouble: refusal('No idea') });
  await manager.getByRole('button', { name: 'Create Subagent with AI' }).click();
  const sentence = manager.getByRole('textbox');
  await sentence.fill('An agent that counts boats');
  await page.keyboard.press('Enter');
  await expect(page.getByText('No idea')).toBeVisible();
  await expect(sentence).toHaveText('An agent that counts boats');
  await expect(sentence).toBeEnabled();
  await expect(sentence).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(manager.getByText('Counts boats', { exact: true })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(manager).toBeHidden();

  await openTools(page, 'Subagent');
  const row = page.getByRole('menuitem', { name: /Reviewer/ });
  await row.press('Enter');
  await expect(row).toContainText('On');
  await page.keyboard.press('Escape');
  await say(page, 'Is this contract fair?');
  await expect(chat(page).getByText('What you can ask me to show')).toBeVisible();
  const sent = service.requests.find(({ path }) => path.endsWith('chat/send_msg'));
  expect((JSON.parse(String(sent?.body)) as SendMessageRequest).sub_agent_ids).toHaveLength(1);
  await openTools(page, 'Subagent');
  await row.press('Enter');
  await expect(page.getByText("Subagents can't be changed while a chat is open")).toBeVisible();

  await page.getByRole('menuitem', { name: 'Manage Subagents' }).press('Enter');
  await card.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await page.getByRole('dialog', { name: 'Delete Subagent' }).getByRole('button', { name: 'Confirm' }).click();
  await expect(card).toHaveCount(0);
});

for (const colorScheme of ['light', 'dark'] as const) {
  test(`the dialog of sub-agents has no serious barrier in the ${colorScheme} theme`, async ({ page }) => {
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    await page.goto('/');
    await openManager(page);
    await page.getByRole('tab', { name: 'Built-In' }).click();
    await page
      .getByRole('button', { name: /Tools Enabled/ })
      .first()
      .click();
    expect(await findBarriers(page, '[role="dialog"]')).toEqual([]);
    await page.getByRole('button', { name: 'Add Subagent' }).click();
    await expect(page.getByText('File Operation')).toBeVisible();
    expect(await findBarriers(page, '[role="dialog"]')).toEqual([]);
  });
}
