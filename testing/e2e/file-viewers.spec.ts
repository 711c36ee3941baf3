import { chat, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

// Brings the bridge into the page.
test.beforeEach(({ shell: _shell }) => {});

test('whatever the agent delivers is read beside the chat', async ({ page }) => {
  await page.goto('/');
  await say(page, 'Make a file of each kind');
  const panel = page.getByRole('tabpanel', { name: 'Preview' });
  const open = (name: string) => chat(page).getByText(name).click();

  await open('ferries.xlsx');
  // The file itself holds no results.
  await expect(panel.getByRole('cell', { name: '€2,050.00' })).toBeVisible();
  await panel.getByRole('tab', { name: 'Summary' }).click();
  await expect(panel.getByRole('cell', { name: '#DIV/0!' })).toBeVisible();

  await open('guide.docx');
  await expect(panel.frameLocator('iframe').getByText('Take line 4 to the lighthouse')).toBeVisible();

  await open('guide.pdf');
  const pdf = panel.frameLocator('iframe');
  await pdf.getByRole('textbox', { name: 'Search' }).fill('lighthouse');
  await expect(pdf.getByText('1 / 13')).toBeVisible();
  await pdf.getByRole('link').first().click();
  await expect(page.getByRole('dialog').getByText('example.com/ferries')).toBeVisible();
});
