import { authBridge } from '#contract/bridge/auth.ts';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import { notificationBridge } from '#contract/bridge/notification.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import type { Service } from '#service/start-service.ts';
import { composer, task, tasks } from '#testing/chat-page.ts';
import { installShell } from '#testing/page-test.ts';
import { expect, test } from '#testing/tab-test.ts';

const addTasks = (service: Service, ...titles: string[]) =>
  titles.map((chat_title) => service.addChat({ chat_title }, []).chat_id);

test('all tasks are within reach, by the Tab key too; what is being typed outlives a refresh', async ({
  page,
  shell,
  service,
}) => {
  await page.setViewportSize({ width: 1280, height: 1500 });
  addTasks(service, ...Array.from({ length: 145 }, (_, index) => `Task ${index + 1}`));
  await page.goto('/');
  const row = (number: number) => task(page, new RegExp(`^Task ${number}$`));
  await expect(row(145)).toBeVisible();
  await expect(composer(page)).toBeFocused();
  await row(145).focus();
  await page.keyboard.press('ArrowDown');
  await expect(row(144)).toBeFocused();
  // Each time it leads to the last task that is loaded, and so the next ones load.
  await expect(async () => {
    await page.keyboard.press('End');
    await expect(row(1)).toBeFocused({ timeout: 500 });
  }).toPass();
  await page.keyboard.press('ArrowUp');
  await expect(row(2)).toBeFocused();
  await expect(row(2)).toBeInViewport();
  expect(await tasks(page).getByRole('listitem').count()).toBeLessThan(80);
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await page.getByRole('menuitem', { name: 'Rename' }).press('Enter');
  const field = page.getByLabel('Task title');
  await field.fill('Half a na');

  addTasks(service, 'New elsewhere');
  await expect(page.getByRole('menu')).toHaveCount(0);
  const place = () => field.evaluate((element) => element.getBoundingClientRect().top);
  const before = await place();
  shell.send(tabBridge.onTabActivated, { tabId: '1' });
  await expect(tasks(page).locator('[aria-setsize="146"]').first()).toBeAttached();
  // The browser scrolls along with the next frame.
  await expect.poll(place).toBe(before);
  await expect(field).toHaveValue('Half a na');
  await expect(field).toBeFocused();
  await page.keyboard.press('Escape');
  await page.keyboard.press('Tab');
  await expect(tasks(page).locator(':focus')).toHaveCount(0);
});

test('the tip of the first start lies over the newest task, and a click goes through it', async ({
  page,
  shell,
  service,
}) => {
  shell.answer(storageBridge, {
    getLocalStorageConfig: () => ({ showWebChatHistoryTips: true }),
    setLocalStorageConfig: () => ({ success: true }),
  });
  addTasks(service, 'Tides');
  await page.goto('/');
  await expect(task(page, 'Tides')).toBeVisible();
  const tip = page.getByRole('tooltip').filter({ hasText: 'web and desktop records are separate' });
  const isInTheWay = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return element.contains(document.elementFromPoint(left + width / 2, top + height / 2));
  };
  expect(await tip.evaluate(isInTheWay)).toBe(false);
});

test('nothing in the sidebar moves while its lists load', async ({ page, shell: _shell, service }) => {
  addTasks(service, 'Sort the photos');
  const { id } = service.cloud.experts.create({ name: 'Harbour clerk' });
  service.cloud.experts.pin(id, true);
  await page.addInitScript(() => {
    const moved: string[] = [];
    Object.assign(globalThis, { moved });
    type Shift = { readonly sources: readonly { readonly node: Node | null }[] };
    const note = (list: PerformanceObserverEntryList) => {
      const nodes = list.getEntries().flatMap((shift) => (shift as unknown as Shift).sources.map(({ node }) => node));
      for (const node of nodes) if (node?.parentElement?.closest('aside')) moved.push(node.textContent ?? '');
    };
    new PerformanceObserver(note).observe({ type: 'layout-shift', buffered: true });
  });
  await page.goto('/');
  await expect(task(page, 'Sort the photos')).toBeVisible();
  await expect(page.getByText('Harbour clerk')).toBeVisible();
  expect(await page.evaluate(() => (globalThis as unknown as { moved: string[] }).moved)).toEqual([]);
});

test('a task that changes elsewhere is marked until it is opened', async ({ page, shell: _shell, service }) => {
  const [chatId = 0] = addTasks(service, 'Sort the photos', 'Write a letter');
  await page.goto('/');
  const task = tasks(page).getByRole('button', { name: /Sort the photos/ });
  await expect(task).toHaveAccessibleName('Sort the photos');
  await expect.poll(() => service.connections()).toBe(1);
  service.cloud.feed.status(chatId, ChatStatus.Generating);
  service.cloud.feed.status(chatId, ChatStatus.WaitInput);
  await expect(task).toHaveAccessibleName('Sort the photos Needs your attention');
  service.cloud.feed.status(chatId, ChatStatus.Finished);
  await expect(task).toHaveAccessibleName('Sort the photos Unread');
  await task.click();
  await expect(page).toHaveURL(`/chat?id=${chatId}`);
  await expect(task).toHaveAccessibleName('Sort the photos');
  await expect(task).toHaveAttribute('aria-current', 'page');
});

test('a task is renamed in place, and keeps its name when the service refuses', async ({
  page,
  shell: _shell,
  service,
}) => {
  const [chatId] = addTasks(service, 'Old name');
  await page.goto(`/chat?id=${chatId}`);
  // Which the composer takes when the task opens.
  await expect(composer(page)).toBeFocused();
  const rename = async (name: string, key: string) => {
    await tasks(page).getByRole('button', { name: /name$/ }).dblclick();
    await page.getByLabel('Task title').fill(name);
    await page.keyboard.press(key);
    await expect(task).toBeFocused();
  };
  const task = tasks(page).getByRole('button', { name: /name$/ });
  await rename('Another name', 'Escape');
  await rename('  ', 'Enter');
  await expect(task).toHaveText('Old name');

  service.plan({ path: 'rename_chat', trouble: { status_code: 7, status_msg: 'This name is taken' } });
  await rename('Taken name', 'Enter');
  await expect(page.getByRole('status').getByText('This name is taken')).toBeVisible();
  await expect(task).toHaveText('Old name');
  await rename(' New name ', 'Enter');
  const names = () =>
    service.requests
      .filter(({ path }) => path.endsWith('rename_chat'))
      .map(({ body }) => (JSON.parse(String(body)) as { name: string }).name);
  await expect.poll(names).toEqual(['Taken name', 'New name']);
  await page.reload();
  await expect(task).toHaveText('New name');
});

test('deleting the open task leads home, by keyboard too', async ({ page, shell: _shell, service }) => {
  const [chatId] = addTasks(service, 'Delete me', 'Keep me');
  await page.goto(`/chat?id=${chatId}`);
  await expect(composer(page)).toBeFocused();
  const row = tasks(page).getByRole('listitem').filter({ hasText: 'Delete me' });
  const menu = row.getByRole('button', { name: 'More actions' });
  const dialog = page.getByRole('dialog', { name: 'Delete “Delete me”?' });
  const choose = async () => {
    await menu.press('Enter');
    await expect(page.getByRole('menuitem', { name: 'Copy Chat ID' })).toBeFocused();
    await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
    await expect(dialog).toBeVisible();
  };
  await choose();
  await page.keyboard.press('Escape');
  await expect(menu).toBeFocused();
  await choose();
  await dialog.getByRole('button', { name: 'Delete' }).press('Enter');
  await expect(row).toHaveCount(0);
  await expect(page).toHaveURL('/');
  await expect(page.getByText('Keep me')).toBeVisible();
});

test('a user who deletes a task by keyboard goes on from the one that took its place', async ({
  page,
  shell: _shell,
  service,
}) => {
  addTasks(service, 'Third', 'Second', 'First');
  await page.goto('/');
  // It takes the focus once, as soon as it is there.
  await expect(composer(page)).toBeFocused();
  const menu = (name: string) =>
    tasks(page).getByRole('listitem').filter({ hasText: name }).getByRole('button', { name: 'More actions' });
  await menu('Second').press('Enter');
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).press('Enter');
  await expect(menu('Second')).toHaveCount(0);
  await expect(menu('Third')).toBeFocused();
});

test('a task that is renamed or deleted in one tab is so in all; who looks at it there comes home', async ({
  page,
  context,
  shell,
  service,
}) => {
  const [chatId] = addTasks(service, 'Ferries', 'Keep me');
  const other = await context.newPage();
  await installShell(other, shell, { serviceOrigin: service.origin });
  await other.goto(`/chat?id=${chatId}`);
  await expect(other).toHaveTitle('Ferries');
  await page.goto('/');
  // It takes the focus once, as soon as it is there.
  await expect(composer(page)).toBeFocused();

  const choose = async (name: string, choice: string) => {
    const row = tasks(page).getByRole('listitem').filter({ hasText: name });
    await row.getByRole('button', { name: 'More actions' }).press('Enter');
    await page.getByRole('menuitem', { name: choice }).press('Enter');
  };
  await choose('Ferries', 'Rename');
  await page.getByLabel('Task title').fill('Boats');
  await page.keyboard.press('Enter');
  await expect(task(other, 'Boats')).toBeVisible();
  await expect(other).toHaveTitle('Boats');

  await choose('Boats', 'Delete');
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).press('Enter');
  await expect(other.getByText('Task not found')).toBeVisible();
  await expect(other).toHaveURL('/');
  await expect(task(other, 'Boats')).toHaveCount(0);
  await expect(task(other, 'Keep me')).toBeVisible();
});

test('a running task keeps its tab, and an open task is shown where it is', async ({ page, shell, service }) => {
  const [running = 0, other = 0, open = 0] = addTasks(service, 'Running', 'Other', 'Open elsewhere');
  service.cloud.feed.status(running, ChatStatus.Generating);
  shell.answer(tabBridge, {
    findTabByParentChatId: (_caller, root) => ({ success: true, tabId: root === open ? 'third' : null }),
  });
  const callsOf = (channel: string) => shell.calls.filter((call) => call.channel === channel).map(({ args }) => args);
  await page.goto(`/chat?id=${running}`);
  await expect(tasks(page).getByRole('button', { name: 'Running' })).toHaveAttribute('aria-current', 'page');

  await tasks(page).getByRole('button', { name: 'Open elsewhere' }).click();
  await expect.poll(() => callsOf('tab:activate')).toEqual([['third']]);
  await tasks(page).getByRole('button', { name: 'Other' }).click();
  await expect.poll(() => callsOf('tab:create')).toEqual([[`app://./chat?id=${other}`]]);
  await page.keyboard.press('Control+k');
  await expect.poll(() => callsOf('tab:create')).toHaveLength(2);
  await expect(page).toHaveURL(`/chat?id=${running}`);
});

test('the shell opens tasks, starts new ones, and ends the session', async ({ page, shell, service }) => {
  const [first = 0, second = 0] = addTasks(service, 'First', 'Second');
  await page.goto('/');
  await expect(tasks(page).getByRole('button', { name: 'First' })).toBeVisible();
  shell.send(notificationBridge.onNotificationClick, { chatId: first });
  await expect(page).toHaveURL(`/chat?id=${first}`);
  await expect(tasks(page).getByRole('button', { name: 'First' })).toHaveAttribute('aria-current', 'page');
  shell.send(miniChatBridge.onSelectChat, second);
  await expect(page).toHaveURL(`/chat?id=${second}`);
  await expect(tasks(page).getByRole('button', { name: 'Second' })).toHaveAttribute('aria-current', 'page');
  // It means the very session that has ended, not the one that was open last.
  const session = service.addChat({ chat_title: 'Beside', parent_chat_id: first, selected: false }).chat_id;
  shell.send(notificationBridge.onNotificationClick, { chatId: session });
  await expect(page).toHaveURL(`/chat?id=${session}`);
  await tasks(page).getByRole('button', { name: 'First' }).click();
  await page.keyboard.type('Hi');
  await expect(composer(page)).toHaveText('Hi');
  await expect(page).toHaveURL(`/chat?id=${session}`);
  // The first session has the id of its task.
  shell.send(notificationBridge.onNotificationClick, { chatId: first });
  await expect(page).toHaveURL(`/chat?id=${first}`);
  shell.send(systemBridge.onMenuNewChat, undefined);
  await expect(page).toHaveURL('/');

  shell.send(systemBridge.onMenuOpenSettings, undefined);
  await expect(page.getByRole('dialog', { name: 'Settings' })).toBeVisible();

  await expect.poll(() => service.connections()).toBe(1);
  shell.send(authBridge.onLoggedOut, undefined);
  await expect.poll(() => page.evaluate(() => localStorage.getItem('_token'))).toBeNull();
  await expect.poll(() => service.connections()).toBe(0);
});

test('a narrow window begins with the sidebar folded; the user can open it', async ({ page, shell: _shell }) => {
  const sidebar = page.getByRole('complementary', { name: 'Sidebar' });
  const width = async () => Math.round((await sidebar.boundingBox())?.width ?? 0);
  await page.setViewportSize({ width: 1147, height: 800 });
  await page.goto('/');
  await expect.poll(width).toBe(52);
  await page.keyboard.press('Control+.');
  await expect.poll(width).toBe(260);
  // A small change leaves it as the user has put it.
  await page.setViewportSize({ width: 1140, height: 800 });
  const atRest = async () => {
    const nextFrame = () => new Promise(requestAnimationFrame);
    await nextFrame();
    await nextFrame();
    const moving = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
    await Promise.allSettled(moving.map(({ finished }) => finished));
    return innerWidth;
  };
  expect(await page.evaluate(atRest)).toBe(1140);
  expect(await width()).toBe(260);
  await page.setViewportSize({ width: 1130, height: 800 });
  await expect.poll(width).toBe(52);
  await page.setViewportSize({ width: 1148, height: 800 });
  await expect.poll(width).toBe(260);
});
