import { tabBridge, type TabInfo } from '#contract/bridge/tabs.ts';
import { windowBridge } from '#contract/bridge/window.ts';
import { expect, test } from '#testing/page-test.ts';

const done = { success: true } as const;
const tab = (id: string): TabInfo => ({ id, title: `Tab ${id}`, url: '', isLoading: false, parentChatId: null });

test('the strip hands the area below it to the shell, and says so when no tabs can open', async ({ page, shell }) => {
  let refusals = 5;
  const bounds: unknown[] = [];
  shell.answer(windowBridge, { isFullScreen: () => false }).answer(tabBridge, {
    init: (_caller, request) => {
      bounds.push(request.bounds);
      refusals -= 1;
      return refusals > 0 ? { success: false, error: 'Not yet' } : done;
    },
    createTab: () => ({ success: true, tabId: '1' }),
    setBounds: () => done,
    destroy: () => done,
  });
  await page.setViewportSize({ width: 900, height: 700 });
  await page.goto('/main');
  await expect(page.getByRole('alert')).toHaveText('The window could not open its tabs.');
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('alert')).toHaveCount(0);
  expect(bounds.at(-1)).toEqual({ x: 0, y: 40, width: 900, height: 660 });
  await page.setViewportSize({ width: 1000, height: 700 });
  await expect
    .poll(() => shell.calls.findLast(({ channel }) => channel === 'tab:set-bounds')?.args[0])
    .toMatchObject({ width: 1000 });
});

test('the last tab cannot be closed, and there is no eleventh', async ({ page, shell }) => {
  shell.answer(windowBridge, { isFullScreen: () => false }).answer(tabBridge, {
    init: () => done,
    createTab: () => ({ success: true, tabId: '1' }),
    activateTab: () => done,
    setBounds: () => done,
  });
  await page.goto('/main');
  const show = (count: number) => {
    const tabs = Array.from({ length: count }, (_, index) => tab(String(index + 1)));
    shell.send(tabBridge.onStateUpdated, { tabs, activeTabId: '1' });
  };
  await expect.poll(() => shell.calls.map(({ channel }) => channel)).toContain('tab:create');
  show(1);
  await expect(page.getByRole('button')).toHaveText(['Tab 1', '']);
  await expect(page.getByRole('button', { name: 'New tab' })).toBeVisible();
  show(10);
  await expect(page.getByRole('button', { name: /^Close tab/ })).toHaveCount(10);
  await expect(page.getByRole('button', { name: 'New tab' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Tab 1', exact: true }).click();
  await page.getByRole('button', { name: 'Tab 2', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Tab 10', exact: true })).not.toBeInViewport();
  await page.getByRole('button', { name: 'Tab 2', exact: true }).hover();
  await page.mouse.wheel(0, 2000);
  await expect(page.getByRole('button', { name: 'Tab 10', exact: true })).toBeInViewport();
  const activated = () => shell.calls.filter(({ channel }) => channel === 'tab:activate').map(({ args }) => args[0]);
  await expect.poll(activated).toEqual(['2']);
});
