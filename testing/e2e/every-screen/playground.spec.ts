import { resolve } from 'node:path';
import { expect, test } from '@playwright/test';
import { createServer, type ViteDevServer } from 'vite';
import { findBarriers } from '#testing/barriers.ts';

let server: ViteDevServer;

// The controls as the playground shows them, served from their sources.
test.beforeAll(async () => {
  server = await createServer({
    configFile: 'playground/vite.config.ts',
    // A playground that someone has open keeps its own.
    cacheDir: resolve('.cache/playground-test'),
    logLevel: 'error',
    server: { port: 0, hmr: false, watch: null },
  });
  await server.listen();
});
test.afterAll(() => server.close());

// One after the other: each worker would start a server of its own.
test.describe.configure({ mode: 'default' });

for (const theme of ['light', 'dark']) {
  test(`everyone can use the controls in the ${theme} theme`, async ({ page }) => {
    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.goto(`${server.resolvedUrls?.local[0]}?demo=ui&theme=${theme}`);
    // The first page waits until the server has prepared the libraries, of which a fresh checkout has none.
    await expect(page.getByRole('tab')).toHaveCount(3, { timeout: 300_000 });
    expect(await findBarriers(page)).toEqual([]);

    await page.getByRole('button', { name: 'Open a form that stays' }).click();
    await expect(page.getByRole('dialog', { name: 'New schedule' })).toBeVisible();
    const repeat = page.getByRole('dialog').getByRole('combobox');
    await repeat.click();
    await expect(page.getByRole('listbox')).toBeAttached();
    expect(await findBarriers(page, '[role="dialog"]')).toEqual([]);
    await page.keyboard.press('Escape');
    await expect(repeat).toHaveAttribute('aria-expanded', 'false');
    await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toHaveCount(0);

    await page.getByRole('button', { name: 'Actions' }).first().click();
    await expect(page.getByRole('menuitem', { name: 'Rename' })).toBeVisible();
    expect(await findBarriers(page, '[role="menu"]')).toEqual([]);
  });
}

test('an element of a website is picked, and the words for it go beside it', async ({ page }) => {
  await page.goto(`${server.resolvedUrls?.local[0]}?demo=websites/preview/IframeDisplay`);
  const demo = page.getByRole('figure', { name: 'elements can be picked' });
  const site = demo.frameLocator('iframe');
  const link = site.getByRole('link', { name: 'The ferry' });
  await link.hover({ timeout: 300_000 });
  await expect(site.locator('#iframe-tag-label')).toHaveText('<a>');
  // Each page of the site begins anew, and its own buttons rest.
  await link.click();
  await site.getByRole('heading', { name: 'The ferry' }).click();
  await expect(site.locator('#iframe-selected-label')).toHaveText('<h1>');
  await expect(demo.getByRole('textbox', { name: 'Ask for quick changes' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(site.locator('#iframe-selected-box')).toBeHidden();

  // Elsewhere a site is left alone.
  const shown = page.getByRole('figure', { name: 'scaled' }).frameLocator('iframe');
  await shown.getByRole('button', { name: 'Plan a day' }).dispatchEvent('click');
  await expect(shown.getByRole('button', { name: 'See you there' })).toBeVisible();
  await expect(shown.locator('#iframe-selected-box')).toBeHidden();
});
