import { readFileSync } from 'node:fs';
import { authBridge } from '#contract/bridge/auth.ts';
import { logViewerBridge } from '#contract/bridge/log-viewer.ts';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { findBarriers } from '#testing/barriers.ts';
import { expect, test } from '#testing/tab-test.ts';
import { LONG_PATIENCE } from '#testing/patience.ts';

/** Headings, a table, code, math, a diagram and a list of things to do; cards; a form. */
const ANSWERS = ['long-answer', 'cards', 'form'].map((name) =>
  readFileSync(`service/agent/samples/${name}.en.md`, 'utf8'),
);

const routes = [
  '/',
  '/chat',
  '/main',
  '/login',
  '/onboarding',
  '/log-viewer',
  '/mini-chat',
  '/experts',
  '/expert/chat',
] as const;

for (const route of routes) {
  for (const colorScheme of ['light', 'dark'] as const) {
    test(`${route} in the ${colorScheme} theme has no serious barrier`, async ({ page, shell, service }) => {
      const { chat_id } = service.addChat({ chat_title: 'A task', chat_status: ChatStatus.WaitInput }, [
        { msg_type: MessageType.User, msg_content: 'Plan a weekend' },
        ...ANSWERS.map((text) => ({
          msg_type: MessageType.Agent,
          msg_content: text,
          thinking_content: 'Two days are enough.',
        })),
      ]);
      shell
        .answer(authBridge, { checkAuthStatus: () => ({ isLoggedIn: false }) })
        .answer(tabBridge, { init: () => ({ success: true }), setBounds: () => ({ success: true }) })
        .answer(miniChatBridge, { miniChatWasShown: () => true })
        .answer(logViewerBridge, {
          getFiles: () => [{ name: 'main.log', path: '/main.log', size: 1536, modifiedTime: '2026-01-01T00:00:00Z' }],
          getContent: () =>
            ['error', 'warn', 'info', 'debug', 'silly'].map((level) => ({
              timestamp: '2026-01-01 10:00:00',
              level,
              message: `A line of the level ${level}`,
              raw: '',
            })),
        });
      await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
      const { id } = service.cloud.experts.create({ name: 'Harbour clerk', envs: ['FERRY_KEY'], need_supabase: true });
      const addresses: Partial<Record<typeof route, string>> = {
        '/chat': `/chat?id=${chat_id}`,
        '/experts': `/experts?preview_expert_id=${id}`,
        '/expert/chat': `/expert/chat?expert_id=${id}`,
      };
      await page.goto(addresses[route] ?? route);
      if (route === '/main') {
        await expect.poll(() => shell.calls.map(({ channel }) => channel)).toContain('tab:create');
        const shared = { url: '', isLoading: false, parentChatId: null };
        const tabs = ['Home', 'A task'].map((title) => ({ id: title, title, ...shared }));
        shell.send(tabBridge.onStateUpdated, { tabs, activeTabId: 'Home' });
      }
      await expect(page.getByRole('button').first()).toBeVisible();
      if (route === '/chat') await expect(page.getByRole('table')).toBeVisible();
      if (route.startsWith('/expert')) await expect(page.getByRole('heading', { name: 'Harbour clerk' })).toBeVisible();
      await page.waitForLoadState('networkidle');

      expect(await findBarriers(page)).toEqual([]);
    });
  }
}

for (const edition of ['global', 'china'] as const) {
  for (const colorScheme of ['light', 'dark'] as const) {
    test(`signing in has no serious barrier: ${edition} edition, ${colorScheme} theme`, async ({
      page,
      shell,
      service,
    }) => {
      shell.answer(authBridge, { checkAuthStatus: () => ({ isLoggedIn: false }) });
      await page.addInitScript((name) => void Object.assign(desktopPlatform, { edition: name }), edition);
      await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
      // The page does not know its user before this answer.
      service.hold('/v1/api/user/info');
      await page.goto('/experts');
      await page.getByRole('button', { name: 'Create' }).click();
      await expect(page.getByRole('dialog').getByRole('button').first()).toBeVisible();
      expect(await findBarriers(page)).toEqual([]);
      if (edition === 'global') return;
      await page.goto('/login');
      await expect(page.getByRole('checkbox')).toBeVisible();
      expect(await findBarriers(page)).toEqual([]);
    });
  }
}

for (const colorScheme of ['light', 'dark'] as const) {
  test(`the settings of a website have no serious barrier in the ${colorScheme} theme`, async ({
    page,
    shell,
    service,
  }) => {
    shell.answer(authBridge, { checkAuthStatus: () => ({ isLoggedIn: true }) });
    const { chat_id: id } = service.addChat({ chat_title: 'The harbour' }, [
      { msg_type: MessageType.User, msg_content: 'Make a website' },
      { msg_type: MessageType.File, msg_content: '', attachments: [] },
    ]);
    service.cloud.sites.add(id, {});
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    await page.goto(`/chat?id=${id}`);
    await page.getByRole('button', { name: 'Settings', exact: true }).click({ timeout: LONG_PATIENCE });
    await page.getByRole('button', { name: 'Connect', exact: true }).click();
    await page.getByRole('textbox', { name: 'Subdomain Name' }).fill('my_harbour');
    await expect(page.getByText('Invalid subdomain format')).toBeVisible();
    expect(await findBarriers(page)).toEqual([]);
  });
}
