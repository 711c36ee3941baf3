import { expect, type Page } from '@playwright/test';

// What tests look for on a page with a chat, by the names that its users know.

export const chat = (page: Page) => page.getByRole('region', { name: 'Chat' });
/** In the quick-input window it has words of its own. */
export const composer = (page: Page) => page.getByRole('textbox', { name: /enter (your|the) (request|task)/i });
export const tasks = (page: Page) => page.getByRole('list', { name: 'Task History' });
export const task = (page: Page, name: string | RegExp) => tasks(page).getByRole('button', { name });

export async function say(page: Page, text: string): Promise<void> {
  await composer(page).fill(text);
  await page.keyboard.press('Enter');
}

/** The dialog for what the agent asks for: it comes by itself, and the button in the chat opens it, too. */
export async function openAsked(page: Page, button: string, name: string) {
  const dialog = page.getByRole('dialog', { name });
  await expect(async () => {
    if (!(await dialog.isVisible())) await chat(page).getByRole('button', { name: button }).click({ timeout: 1000 });
    await expect(dialog).toBeVisible({ timeout: 1000 });
  }).toPass();
  return dialog;
}
