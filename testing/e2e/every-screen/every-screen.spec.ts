import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { authBridge } from '#contract/bridge/auth.ts';
import { fileBridge } from '#contract/bridge/file.ts';
import { logViewerBridge } from '#contract/bridge/log-viewer.ts';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { PAGE_ROUTES, type PageRoute } from '#contract/routes.ts';
import { toolCallSamples } from '#service/agent/samples/tool-calls/tool-call-samples.ts';
import type { Service } from '#service/start-service.ts';
import { findLasting } from '#testing/barriers.ts';
import { chat } from '#testing/chat-page.ts';
import { type PageHost, startPageHost } from '#testing/page-host.ts';
import { PATIENCE } from '#testing/patience.ts';
import { SCREENS_FOLDER } from '#testing/screens-build.ts';
import { expect, test as tabTest } from '#testing/tab-test.ts';

/** The usual window, the smallest one, and a small screen on which everything is enlarged. */
const SIZES = [
  [1400, 900],
  [768, 600],
  [640, 300],
] as const;

/** One that the development service has from the start. */
const TEAM = 410_000_000_001;

/** In pages of their own build, which `every-screen.setup.ts` made. */
const test = tabTest.extend<object, { pages: PageHost }>({
  pages: [
    async ({}, use) => {
      const host = await startPageHost(SCREENS_FOLDER);
      await use(host);
      host.close();
    },
    { scope: 'worker' },
  ],
});

const screens = (page: Page) =>
  page.evaluateHandle((path) => import(path) as Promise<typeof import('#testing/screens.ts')>, '/screens.js');

test.beforeEach(async ({ page, shell }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  shell
    .answerRest({ success: true })
    .answer(authBridge, {
      checkAuthStatus: () => ({ isLoggedIn: false }),
      supabaseOAuth: () => ({ success: false, error: 'cancelled' }),
    })
    .answer(fileBridge, { list: () => ({ success: true, items: [], duration: 0 }) })
    .answer(miniChatBridge, { miniChatWasShown: () => true })
    .answer(logViewerBridge, {
      getFiles: () => [{ name: 'main.log', path: '/main.log', size: 1536, modifiedTime: '2026-01-01T00:00:00Z' }],
      getContent: () => [{ timestamp: '2026-01-01 10:00:00', level: 'info', message: 'A line '.repeat(40), raw: '' }],
    });
});

function addTask(service: Service, answers: readonly string[]): number {
  const steps = toolCallSamples(service.origin, ['terminal', 'fileTexts']).slice(0, 4);
  const website = {
    website_id: 7,
    create_timestamp: Date.now(),
    connect_domains: [{ domain: `${service.origin}/site/ferries` }],
  };
  const task = { chat_title: 'Ferries', chat_status: ChatStatus.Finished, chat_websites: { 7: website } };
  const { chat_id } = service.addChat(task, [
    { msg_type: MessageType.User, msg_content: 'Plan a weekend on the islands' },
    ...steps.map(({ call }) => ({ msg_type: MessageType.Agent, msg_content: '', tool_call: call })),
    ...answers.map((msg_content) => ({ msg_type: MessageType.Agent, msg_content })),
  ]);
  return chat_id;
}

const addLongTask = (service: Service) =>
  addTask(
    service,
    ['long-answer', 'cards'].map((name) => readFileSync(`service/agent/samples/${name}.en.md`, 'utf8')),
  );
const addExpert = ({ cloud }: Service) =>
  cloud.experts.create({ name: 'Harbour clerk', envs: ['FERRY_KEY'], need_supabase: true });

/** Pages that show something only at an address of their own, or to somebody in a team. */
const ADDRESSES: Partial<Record<PageRoute, (service: Service) => string>> = {
  '/chat': (service) => `/chat?id=${addLongTask(service)}`,
  '/expert/chat': (service) => `/expert/chat?expert_id=${addExpert(service).id}`,
  '/expert/draft': (service) => {
    const { id, chat_id } = addExpert(service);
    return `/expert/draft?is_edit=true&expert_id=${id}&draft_chat_id=${chat_id}`;
  },
  '/ppt/edit': (service) => `/ppt/edit?chatId=${addLongTask(service)}&websiteId=7`,
  '/workspace-settings': ({ cloud }) => {
    cloud.workspaces.choose(TEAM);
    return '/workspace-settings';
  },
};

async function openTask(page: Page, chatId: number) {
  await page.goto(`/chat?id=${chatId}`);
  await expect(chat(page).getByText('Plan a weekend on the islands')).toBeVisible();
  return screens(page);
}

/** Errors that the page wrote to its console since it was asked last. */
function listenForErrors(page: Page) {
  let errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && errors.push(message.text()));
  return () => {
    const heard = errors;
    errors = [];
    return heard;
  };
}

/** A website in a frame may never come to rest. */
const settle = (page: Page) => page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => {});

interface Screen {
  readonly name: string;
  /** Only this belongs to it. */
  readonly part?: string;
  readonly open?: () => Promise<void>;
  readonly newErrors: () => string[];
}

/** What is wrong with a screen in each size of the window. */
async function inspect(page: Page, { name, part = 'body', open, newErrors }: Screen) {
  const faults: Record<string, unknown[]> = {};
  for (const [width, height] of SIZES) {
    await page.setViewportSize({ width, height });
    await open?.();
    await settle(page);
    // Colours are the same in all sizes, and take long to compare.
    const look = { part, withColours: width === SIZES[0][0] };
    const app = await screens(page);
    const seen = await findLasting(() => app.evaluate((made, what) => made.findFaults(what), look));
    const found = [...seen, ...newErrors()];
    if (found.length > 0) faults[`${name} at ${width} x ${height}`] = found;
  }
  return faults;
}

for (const route of PAGE_ROUTES) {
  test(`the page ${route}`, async ({ page, shell, service }) => {
    const newErrors = listenForErrors(page);
    await page.goto(ADDRESSES[route]?.(service) ?? route);
    await expect(page.locator('#root *').first()).toBeAttached();
    await settle(page);
    if (route === '/main') {
      const shared = { url: '', isLoading: false, parentChatId: null };
      const tabs = ['Home', 'A task'].map((title) => ({ id: title, title, ...shared }));
      shell.send(tabBridge.onStateUpdated, { tabs, activeTabId: 'Home' });
    }
    expect(await inspect(page, { name: route, newErrors })).toEqual({});
  });
}

/** Each of several tests takes its share of a list that only the page knows. */
const shareOf = <Item>(items: readonly Item[], share: number, shares: number) =>
  items.filter((_, index) => index % shares === share - 1);

const DIALOG_TESTS = 8;
for (let share = 1; share <= DIALOG_TESTS; share += 1) {
  test(`every dialog, ${share} of ${DIALOG_TESTS}`, async ({ page, shell: _shell, service }) => {
    const newErrors = listenForErrors(page);
    const app = await openTask(page, addTask(service, ['Done.']));
    const faults = {};
    const dialog = page.getByRole('dialog').filter({ visible: true });
    const names = await app.evaluate(({ dialogNames }) => dialogNames());
    for (const name of shareOf(names, share, DIALOG_TESTS)) {
      await app.evaluate(({ openDialog }, opened) => openDialog(opened), name);
      await expect(dialog.first(), name).toBeVisible();
      Object.assign(faults, await inspect(page, { name, newErrors }));
      await page.keyboard.press('Escape');
      await expect(async () => {
        const isOpen = (await dialog.count()) > 0;
        const close = dialog.last().getByRole('button', { name: /close|cancel|later|not now|got it|deny/i });
        if (isOpen) await close.first().click({ timeout: 5000 });
      }, `a way to close ${name}`).toPass({ timeout: PATIENCE });
      // A question may stay until it has been answered where it came from.
      await app.evaluate(({ closeDialogs }) => closeDialogs());
      await expect(dialog).toHaveCount(0);
    }
    expect(faults).toEqual({});
  });
}

test('the dialog to sign in', async ({ page, shell }) => {
  shell.answer(storageBridge, { getTokens: () => ({}) });
  await page.goto('/experts');
  const app = await screens(page);
  await app.evaluate(({ openDialog }) => openDialog('signIn'));
  await expect(page.getByRole('dialog')).toBeVisible();
  const newErrors = listenForErrors(page);
  expect(await inspect(page, { name: 'signIn', newErrors })).toEqual({});
});

const TAB_TESTS = 3;
for (let share = 1; share <= TAB_TESTS; share += 1) {
  test(`every tab of the panel, ${share} of ${TAB_TESTS}`, async ({ page, shell: _shell, service }) => {
    const newErrors = listenForErrors(page);
    const html = '```html\n<!doctype html><html lang="en"><title>Tides</title><body><h1>Tides</h1></body></html>\n```';
    const app = await openTask(page, addTask(service, [html]));
    const faults = {};
    const tabs = await app.evaluate(({ panelTabs }) => panelTabs());
    for (const tab of shareOf(tabs, share, TAB_TESTS)) {
      const open = () => app.evaluate(({ openPanel }, opened) => openPanel(opened), tab);
      Object.assign(faults, await inspect(page, { name: tab, part: '#kvd-studio', open, newErrors }));
    }
    expect(faults).toEqual({});
  });
}
