import type { Page } from '@playwright/test';
import { authBridge } from '#contract/bridge/auth.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { findBarriers } from '#testing/barriers.ts';
import { chat, say } from '#testing/chat-page.ts';
import { INSTANT } from '#service/start-service.ts';
import { expect, test } from '#testing/tab-test.ts';

const TEAM_AS_ADMIN = 410_000_000_002;
const TEAM_OF_OTHERS = 410_000_000_003;
const HOUR = 3_600_000;

const connectors = (page: Page) => page.getByRole('dialog', { name: 'MCP Tools' });
const openTab = (page: Page, name: string) => connectors(page).getByRole('tab', { name }).click();
const card = (page: Page, name: string) => connectors(page).getByRole('listitem').filter({ hasText: name });

async function openConnectors(page: Page) {
  await page.goto('/');
  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'MCP' }).click();
  await page.getByRole('menuitem', { name: 'Manage MCP' }).click();
  await expect(card(page, 'Google Maps')).toBeVisible();
}

async function actFor(page: Page, name: string, action: string) {
  await connectors(page)
    .getByRole('button', { name: `Actions for ${name}` })
    .click();
  await page.getByRole('menuitem', { name: action }).click();
}

test('credentials reach the service and nothing else', async ({ page, shell, service }) => {
  const said: string[] = [];
  page.on('console', (message) => said.push(message.text()));
  const token = { access_token: 'MARKED-google', token_type: 'Bearer', scope: 'mail', expires_in: 3600 };
  shell.answer(authBridge, {
    googleApiOAuth: () => ({ success: true, token: { ...token, expires_at: Date.now() + HOUR } }),
    mcpOAuth: (_caller, { authUrl }) => {
      const state = new URL(authUrl).searchParams.get('state') ?? '';
      return { success: true, code: 'MARKED-code', state };
    },
  });
  service.pace.stepDelay = Infinity;
  await openConnectors(page);

  await page.getByRole('button', { name: 'Add GitHub' }).click();
  await expect(page.getByLabel('GitHub Personal Access Token')).toBeFocused();
  await page.getByLabel('GitHub Personal Access Token').fill('wrong MARKED-credential');
  await expect(page.getByLabel('GitHub Personal Access Token')).toHaveAttribute('type', 'password');
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Save GitHub successfully')).toBeVisible();
  await openTab(page, 'Added');
  await expect(card(page, 'GitHub')).toContainText('verifying');
  service.pace.stepDelay = 0;
  // Nobody has to ask how the check went.
  await expect(card(page, 'GitHub')).toContainText('error');

  await openTab(page, 'Market');
  await page.getByRole('button', { name: 'Add Gmail' }).click();
  await expect(page.getByText('Authorized Gmail')).toBeVisible();

  await page.getByRole('button', { name: 'Custom' }).click();
  await expect(page.getByLabel('Custom MCP Name')).toBeFocused();
  await page.getByLabel('Custom MCP Name').fill('Ferries');
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('Remote MCP Server URL')).toBeFocused();
  await page.getByLabel('Remote MCP Server URL').fill(`${service.origin}/mcp/ferries`);
  await page.getByRole('button', { name: 'Confirm' }).click();
  // The code is no real one.
  await expect(page.getByText('Ferries refused the sign-in')).toBeVisible();

  const takers = service.requests.filter(({ url, body }) => `${url}${body.toString()}`.includes('MARKED'));
  expect(new Set(takers.map(({ path }) => path.split('/').at(-1)))).toEqual(
    new Set(['add_or_edit_server', 'set_user_extra_info', 'oauth_callback', 'token']),
  );
  const others = shell.calls.filter(({ channel }) => channel !== proxyBridge.proxyFetch.channel);
  const stored = await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, location.href]));
  const shown = await page.locator('body').innerText();
  expect(JSON.stringify([others, stored, shown, said])).not.toContain('MARKED');
});

test('pasted tokens lose their blanks, passwords keep them, and what is optional may stay empty', async ({
  page,
  shell: _shell,
  service,
}) => {
  await openConnectors(page);
  await page.getByRole('button', { name: 'Add MySQL' }).click();
  const form = page.getByRole('dialog').filter({ has: page.getByRole('button', { name: 'Confirm' }) });
  const typed = { Host: ' db.example.org', Port: '3306 ', Username: ' ana ', Password: ' a b ', Database: 'ferries' };
  for (const [label, text] of Object.entries(typed)) await form.getByLabel(`MySQL ${label}`).fill(text);
  await form.getByRole('button', { name: 'Confirm' }).click();
  await expect(page.getByText('Save MySQL successfully')).toBeVisible();
  const saved = service.requests.findLast(({ path }) => path.endsWith('add_or_edit_server'));
  expect(JSON.parse(saved?.body.toString() ?? '{}')).toMatchObject({
    user_env_configs: { MYSQL_HOST: 'db.example.org', MYSQL_PORT: '3306', MYSQL_USER: 'ana', MYSQL_PASS: ' a b ' },
  });
});

test('each service of Google has a token of its own, which ends with its connector', async ({
  page,
  shell,
  service,
}) => {
  const asked: string[] = [];
  let lifetime = HOUR;
  shell.answer(authBridge, {
    googleApiOAuth: (_caller, { api }) => {
      asked.push(api);
      const times = { expires_in: lifetime / 1000, expires_at: Date.now() + lifetime };
      if (api === 'calendar') return { success: false, error: 'cancelled' };
      return { success: true, token: { access_token: `for ${api}`, token_type: 'Bearer', scope: api, ...times } };
    },
  });
  const tokens = () => {
    const saved = service.requests.findLast(({ path }) => path.endsWith('set_user_extra_info'));
    const { user_extra } = JSON.parse(saved?.body.toString() ?? '{}') as { user_extra: { google_auth_json: string } };
    return Object.keys(JSON.parse(user_extra.google_auth_json) as object);
  };
  await openConnectors(page);
  // A closed window leaves everything as it was.
  await page.getByRole('button', { name: 'Add Google Calendar' }).click();
  await page.getByRole('button', { name: 'Add Google Drive' }).click();
  await expect(page.getByRole('button', { name: 'Actions for Google Drive' })).toBeVisible();
  lifetime = 60_000;
  await openTab(page, 'Market');
  await page.getByRole('button', { name: 'Add Gmail' }).click();
  await expect(card(page, 'Gmail')).toContainText('error');
  await expect(card(page, 'Google Drive')).not.toContainText('error');
  expect(tokens()).toEqual(['orbisk_google_drive', 'orbisk_google_gmail']);

  lifetime = HOUR;
  await actFor(page, 'Gmail', 'Connect');
  await expect(card(page, 'Gmail')).not.toContainText('error');
  expect(asked).toEqual(['calendar', 'drive', 'gmail', 'gmail']);

  await actFor(page, 'Google Drive', 'Delete');
  const question = page.getByRole('dialog', { name: 'Delete MCP' });
  service.plan({ path: 'set_user_extra_info', trouble: { status_code: 7, status_msg: 'Not now' } });
  await question.getByRole('button', { name: 'Delete' }).click();
  // A connector never goes without its token.
  await expect(page.getByText('Failed to delete')).toBeVisible();
  await expect(card(page, 'Google Drive')).toBeVisible();
  await question.getByRole('button', { name: 'Delete' }).click();
  await expect(card(page, 'Google Drive')).toHaveCount(0);
  await expect.poll(tokens).toEqual(['orbisk_google_gmail']);
});

test('a message renews what lets its connector into Google, or says that Google wants to see the user', async ({
  page,
  shell,
  service,
}) => {
  let renewals = 0;
  let isKnown = true;
  const token = (expires_in: number) => {
    const times = { expires_in, expires_at: Date.now() + expires_in * 1000 };
    return { access_token: `${renewals}`, token_type: 'Bearer', scope: 'mail', ...times };
  };
  shell.answer(authBridge, {
    googleApiOAuth: (_caller, { isSilent = false }) => {
      if (!isSilent) return { success: true, token: token(60) };
      renewals += 1;
      return isKnown ? { success: true, token: token(60) } : { success: false, error: 'interaction_required' };
    },
  });
  Object.assign(service.pace, INSTANT);
  await openConnectors(page);
  await page.getByRole('button', { name: 'Add Gmail' }).click();
  await expect(card(page, 'Gmail')).toContainText('error');
  await connectors(page).getByRole('button', { name: 'Close' }).click();
  const before = renewals;

  await page.getByRole('button', { name: 'Tools' }).click();
  await page.getByRole('menuitem', { name: 'MCP' }).click();
  await page.getByRole('menuitem', { name: 'Gmail error' }).click();
  await page.keyboard.press('Escape');
  await say(page, 'Ask my connectors');
  await expect(chat(page).getByText('Two new mails')).toBeVisible();
  expect(renewals).toBe(before + 1);
  isKnown = false;
  await say(page, 'Ask my connectors again');
  await expect(page.getByText('Google wants to see you again for Gmail')).toBeVisible();
});

test('a sign-in that was closed half-way is taken up again on the card', async ({ page, shell, service }) => {
  let windows = 0;
  shell.answer(authBridge, {
    mcpOAuth: () => {
      windows += 1;
      return { success: false, error: 'cancelled' };
    },
  });
  await openConnectors(page);
  await page.getByRole('button', { name: 'Custom' }).click();
  await page.getByLabel('Custom MCP Name').fill('Ferries');
  await page.getByLabel('Remote MCP Server URL').fill(`${service.origin}/mcp/ferries`);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await card(page, 'Ferries').getByRole('button', { name: 'Connect Ferries' }).click();
  await expect.poll(() => windows).toBe(2);
});

test('a server that cannot be reached goes with its form, for the team too; one that was there before stays', async ({
  page,
  shell,
  service,
}) => {
  const { connectors: store, workspaces } = service.cloud;
  workspaces.choose(TEAM_AS_ADMIN);
  const former = { server_name: 'Old', base_url: `${service.origin}/mcp/gone`, mcp_server_type: 4 } as const;
  store.save(former);
  await openConnectors(page);
  const form = page.getByRole('dialog', { name: 'Add Custom MCP' });
  const add = async (name: string, address: string) => {
    await page.getByRole('button', { name: 'Custom' }).click();
    await form.getByLabel('Custom MCP Name').fill(name);
    // As it is pasted.
    await form.getByLabel('Remote MCP Server URL').fill(` ${address} `);
    await form.getByRole('button', { name: 'Confirm' }).click();
    await expect(page.getByText(`${name} cannot be reached`)).toBeVisible();
  };
  const names = () => [...store.added(), ...store.shared()].map(({ base_info: info }) => info.server_name);

  await add('Nowhere', `${service.origin}/mcp/nowhere`);
  expect(names()).toEqual(['Nowhere', 'Old', 'Nowhere', 'Old']);
  await form.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(names).toEqual(['Old', 'Old']);
  await add(former.server_name, former.base_url);
  await form.getByRole('button', { name: 'Cancel' }).click();
  await expect(form).toHaveCount(0);
  await expect(card(page, 'Google Maps')).toBeVisible();
  expect(names()).toEqual(['Old', 'Old']);

  // The form is left before the service has answered.
  const removals = () => service.requests.filter(({ path }) => path.endsWith('remove_server')).length;
  const removed = removals();
  const answer = service.hold('add_or_edit_server');
  await page.getByRole('button', { name: 'Custom' }).click();
  await form.getByLabel('Custom MCP Name').fill('Ferries');
  await form.getByLabel('Remote MCP Server URL').fill(`${service.origin}/mcp/ferries`);
  await form.getByRole('button', { name: 'Confirm' }).click();
  await answer.arrived;
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Discard' }).click();
  await expect(form).toHaveCount(0);
  answer.letGo();
  await expect.poll(removals).toBe(removed + 1);
  expect(shell.calls.some(({ channel }) => channel === authBridge.mcpOAuth.channel)).toBe(false);
  await expect.poll(names).toEqual(['Old', 'Old']);
});

test('after a connector was deleted by keyboard the focus is on the one that took its place', async ({
  page,
  shell: _shell,
  service,
}) => {
  for (const server_name of ['One', 'Two', 'Three'])
    service.cloud.connectors.save({ server_name, base_url: `${service.origin}/mcp/gone`, mcp_server_type: 4 });
  await openConnectors(page);
  await openTab(page, 'Added');
  const menu = (name: string) => page.getByRole('button', { name: `Actions for ${name}` });
  const names = await page
    .getByRole('button', { name: /^Actions for/ })
    .evaluateAll((buttons) =>
      buttons.map((button) => button.getAttribute('aria-label')?.replace('Actions for ', '') ?? ''),
    );
  const [, deleted = '', next = ''] = names;
  await menu(deleted).press('Enter');
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
  await page.getByRole('dialog', { name: 'Delete MCP' }).getByRole('button', { name: 'Delete' }).press('Enter');
  await expect(menu(deleted)).toHaveCount(0);
  await expect(menu(next)).toBeFocused();
});

test('a plain member of a team uses what it shares, and changes nothing', async ({ page, shell: _shell, service }) => {
  service.cloud.workspaces.choose(TEAM_OF_OTHERS);
  await openConnectors(page);
  await expect(page.getByRole('button', { name: 'Custom' })).toHaveCount(0);
  await openTab(page, 'Team Custom');
  await expect(card(page, 'Tide Tables').getByRole('button')).toHaveCount(1);
  await page.getByRole('button', { name: 'Add Tide Tables' }).dblclick();
  await expect(page.getByText('MCP added')).toBeVisible();
  expect(service.requests.filter(({ path }) => path.endsWith('add_or_edit_server'))).toHaveLength(1);
  await openTab(page, 'Added');
  await connectors(page).getByRole('button', { name: 'Actions for Tide Tables' }).click();
  await expect(page.getByRole('menuitem')).toHaveText(['Connect']);
});

test('whoever loses the right to add a connector learns it, and keeps what they typed', async ({
  page,
  shell: _shell,
  service,
}) => {
  const { workspaces } = service.cloud;
  workspaces.choose(TEAM_AS_ADMIN);
  await openConnectors(page);
  await page.getByRole('button', { name: 'Custom' }).click();
  const form = page.getByRole('dialog', { name: 'Add Custom MCP' });
  await form.getByLabel('Custom MCP Name').fill('Tides');
  await form.getByLabel('Remote MCP Server URL').fill(`${service.origin}/mcp/tides`);
  workspaces.change(TEAM_AS_ADMIN, ({ members }) => ({
    members: members.map((member) => ({ ...member, role: WorkspaceRole.MEMBER })),
  }));
  await page.keyboard.press('Enter');
  await expect(page.getByText('Only owners and admins can change the connectors of the team')).toBeVisible();
  await expect(form).toContainText('Please contact the team admin or owner to add MCP');
  await expect(form.getByRole('button', { name: 'Confirm' })).toHaveCount(0);
  await expect(form.getByLabel('Custom MCP Name')).toHaveValue('Tides');
});

for (const colorScheme of ['light', 'dark'] as const) {
  test(`the dialogs have no serious barrier in the ${colorScheme} theme`, async ({ page, shell: _shell }) => {
    const expectNoBarrier = async () => {
      expect(await findBarriers(page, '[role="dialog"]')).toEqual([]);
    };
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    await openConnectors(page);
    await expectNoBarrier();
    for (const button of ['Add Weather Station', 'Custom', 'Manage']) {
      await page.getByRole('button', { name: button, exact: button === 'Manage' }).click();
      await expect(page.getByRole('dialog')).toHaveCount(2);
      await expectNoBarrier();
      await page.keyboard.press('Escape');
      await expect(page.getByRole('dialog')).toHaveCount(1);
    }
  });
}
