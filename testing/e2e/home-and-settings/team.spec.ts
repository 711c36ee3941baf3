import type { Page } from '@playwright/test';
import { desktopSettingsBridge } from '#contract/bridge/desktop-settings.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import { WorkspaceRole } from '#contract/records/workspace-codes.ts';
import { findBarriers } from '#testing/barriers.ts';
import { task } from '#testing/chat-page.ts';
import { installShell } from '#testing/page-test.ts';
import { expect, test } from '#testing/tab-test.ts';

const HARBOUR_STUDIO = 410_000_000_001;
const TIDE_LAB = 410_000_000_002;

const notice = (page: Page, text: string) => expect(page.getByRole('status').getByText(text)).toBeVisible();
const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });
const dialog = (page: Page) => page.getByRole('dialog');
const confirm = (page: Page) => dialog(page).getByRole('button', { name: 'Confirm' }).click();

test.beforeEach(({ service }) => service.cloud.workspaces.choose(HARBOUR_STUDIO));

test('an owner invites somebody, makes them the owner, and leaves', async ({
  page,
  context,
  service,
  shell: _shell,
}) => {
  service.addChat({ chat_title: 'My own' });
  await page.goto('/');
  // The account menu opens by itself for whoever works in a team for the first time.
  await page.getByRole('menuitem', { name: 'Workspace Settings' }).click();
  await page.getByRole('button', { name: 'Invite', exact: true }).click();
  const send = dialog(page).getByRole('button', { name: 'Send' });
  await expect(dialog(page).getByRole('textbox')).toBeFocused();
  await page.keyboard.type('Jo.L@example.org');
  await expect(dialog(page)).toContainText('This person is a member already');
  await expect(send).toBeDisabled();
  await dialog(page).getByRole('textbox').fill('ivy.chen@example.com');
  await page.keyboard.press('Enter');
  await notice(page, 'Invite has been sent');
  // One more click invites nobody twice.
  await expect(dialog(page).getByRole('listitem').filter({ hasText: 'ivy.chen' })).toBeVisible();
  await expect(send).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(row(page, 'ivy.chen')).toContainText('Pending');
  await page.getByRole('button', { name: 'Invite', exact: true }).click();
  await expect(dialog(page).getByRole('textbox')).toBeFocused();
  await page.keyboard.type('max');
  await expect(dialog(page).getByRole('textbox')).toHaveValue('max');
  await page.keyboard.press('Escape');

  const mails = await context.newPage();
  await mails.goto(`${service.origin}/mails`);
  await mails.getByRole('button', { name: 'Accept' }).first().click();
  await expect(mails.getByText('Accepted')).toBeVisible();
  await mails.close();
  await page.evaluate(() => void dispatchEvent(new Event('focus')));
  await row(page, 'Ivy Chen')
    .getByRole('button', { name: /^Change the role/ })
    .click();
  await page.getByRole('menuitem', { name: 'Owner' }).click();
  await expect(dialog(page)).toContainText('Ivy Chen (ivy.chen@example.com)');
  await confirm(page);
  await notice(page, 'Please select a role');
  await dialog(page).getByRole('combobox').click();
  await page.getByTitle('Member', { exact: true }).last().click();
  await confirm(page);
  await notice(page, 'Role updated');
  await expect(row(page, 'Ivy Chen')).toContainText('Owner');
  // What the new role may not do is gone.
  await expect(page.getByRole('button', { name: 'Invite', exact: true })).toHaveCount(0);

  await page.getByRole('button', { name: 'Leave' }).click();
  await confirm(page);
  await expect(page).toHaveURL('/');
  await expect(dialog(page)).toHaveCount(0);
  await expect(task(page, 'My own')).toBeVisible();
  expect(service.cloud.workspaces.all().map(({ workspace_name: name }) => name)).not.toContain('Harbour Studio');
});

test('a user who writes the next address while an invitation is on its way writes on', async ({
  page,
  service,
  shell: _shell,
}) => {
  await page.goto('/workspace-settings');
  await page.getByRole('button', { name: 'Invite', exact: true }).click();
  const address = dialog(page).getByRole('textbox');
  const sending = service.hold('workspace/send_invitation');
  await address.fill('ivy.chen@example.com');
  await page.keyboard.press('Enter');
  await sending.arrived;
  await address.fill('max');
  sending.letGo();
  await expect(dialog(page).getByRole('listitem').filter({ hasText: 'ivy.chen' })).toBeVisible();
  await page.keyboard.type('@example.com');
  await expect(address).toHaveValue('max@example.com');

  // By keyboard, each withdrawn invitation leads on to the next, and the last one to the address.
  const withdraw = dialog(page).getByRole('button', { name: /^Cancel the invitation/ });
  await withdraw.first().focus();
  for (let left = await withdraw.count(); left > 0; left -= 1) {
    await expect(withdraw).toHaveCount(left);
    await expect(withdraw.first()).toBeFocused();
    await expect(withdraw.first()).toBeEnabled();
    await page.keyboard.press('Enter');
  }
  await expect(address).toBeFocused();
});

test('an owner who leaves names a successor; a refused way home signs out for good', async ({
  page,
  service,
  shell,
}) => {
  await page.goto('/workspace-settings');
  await page.getByRole('button', { name: 'Leave' }).click();
  await confirm(page);
  await notice(page, 'Please select a member');
  await dialog(page).getByRole('combobox').click();
  await page.keyboard.type('JO.L@');
  await expect(page.getByTitle(/\(jo\.l@/)).toBeVisible();
  await page.keyboard.press('Enter');
  service.plan({ path: 'update_default', trouble: { status_code: 7, status_msg: 'Not now' } });
  await confirm(page);
  await expect.poll(() => shell.calls.map(({ channel }) => channel)).toContain('storage:clear-tokens');
  const { members } = service.cloud.workspaces.teams.find(({ workspace_id: id }) => id === HARBOUR_STUDIO) ?? {};
  expect(members?.find(({ role }) => role === WorkspaceRole.OWNER)?.user_email).toBe('jo.l@example.org');
});

test('a role that was taken away meanwhile shows as soon as it is refused', async ({
  page,
  service,
  shell: _shell,
}) => {
  await page.goto('/workspace-settings');
  await page.getByRole('button', { name: 'Remove: Marin Vale' }).click();
  service.cloud.workspaces.change(HARBOUR_STUDIO, ({ members }) => ({
    members: members.map((person) => ({
      ...person,
      role: person.user_name === 'Marin Vale' ? WorkspaceRole.OWNER : WorkspaceRole.MEMBER,
    })),
  }));
  await confirm(page);
  await notice(page, 'does not allow this any more');
  await dialog(page).getByRole('button', { name: 'Cancel' }).click();
  await expect(row(page, 'Marin Vale')).toContainText('Owner');
  await expect(page.getByRole('button', { name: /^Remove/ })).toHaveCount(0);
});

test('a dialog about a team ends when the user changes to another one in another tab', async ({
  page,
  context,
  service,
  shell,
}) => {
  await page.goto('/workspace-settings');
  await page.getByRole('button', { name: 'Remove: Marin Vale' }).click();
  await expect(dialog(page)).toContainText('Confirm removal of Marin Vale');
  const other = await context.newPage();
  await installShell(other, shell, { serviceOrigin: service.origin });
  await other.goto('/');
  await other.getByRole('button', { name: 'Workspace: Harbour Studio' }).click();
  await other.getByRole('menuitem', { name: 'Tide Lab' }).click();
  await expect(dialog(page)).toHaveCount(0);
  await expect(page).toHaveURL('/');
  expect(service.cloud.workspaces.find(TIDE_LAB).members).toHaveLength(3);
});

test('a new name is kept until the service takes it, and nobody is lost in a large team', async ({
  page,
  service,
  shell: _shell,
}) => {
  service.cloud.workspaces.change(HARBOUR_STUDIO, ({ members: [self] }) => ({
    members: Array.from({ length: 500 }, (_, index) =>
      self && index
        ? { ...self, user_id: `${index}`, user_name: `Person ${index}`, role: WorkspaceRole.MEMBER }
        : self!,
    ),
  }));
  await page.goto('/workspace-settings');
  await expect(page.getByRole('columnheader', { name: 'Member (501)' })).toBeVisible();
  expect(await page.getByRole('row').count()).toBeLessThan(60);
  await row(page, 'Person 5').first().hover();
  await page.mouse.wheel(0, 64 * 600);
  await expect(row(page, 'sam.okafor')).toBeVisible();
  await page.getByPlaceholder('Enter name or email address').fill('person 499');
  await expect(page.getByRole('row')).toHaveCount(2);

  await page.getByRole('button', { name: 'Rename the workspace' }).click();
  const name = page.getByRole('textbox', { name: 'Enter workspace name' });
  await name.fill('海'.repeat(26));
  await page.keyboard.press('Enter');
  await notice(page, 'Workspace name too long');
  await name.fill(' Pier Studio ');
  service.plan({ path: 'workspace/modify', trouble: { status_code: 7, status_msg: 'Not today' } });
  await page.keyboard.press('Enter');
  await notice(page, 'Not today');
  await expect(name).toHaveValue(' Pier Studio ');
  await name.press('Enter');
  await expect(page.getByRole('heading', { name: 'Pier Studio' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Rename the workspace' })).toBeFocused();
});

for (const colorScheme of ['light', 'dark'] as const) {
  test(`the team and the settings have no serious barrier in the ${colorScheme} theme`, async ({ page, shell }) => {
    const check = async () => {
      expect(await findBarriers(page)).toEqual([]);
    };
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    await page.goto('/workspace-settings');
    await expect(row(page, 'Marin Vale')).toBeVisible();
    await check();
    await page.getByRole('button', { name: 'Invite', exact: true }).click();
    await expect(dialog(page)).toBeVisible();
    await check();
    await page.keyboard.press('Escape');

    shell
      .answer(desktopSettingsBridge, { getRunOnStartup: () => false })
      .answer(storageBridge, { getDesktopConfig: () => ({ workingDirectory: '/home', globalAccessShortcut: {} }) });
    shell.send(systemBridge.onMenuOpenSettings, undefined);
    const tabs = page.getByRole('dialog', { name: 'Settings' }).getByRole('navigation').getByRole('button');
    await expect(tabs).toHaveCount(3);
    for (const tab of await tabs.all()) {
      await tab.click();
      await expect(dialog(page).getByRole('radio').or(dialog(page).getByRole('textbox')).first()).toBeAttached();
      await check();
    }
  });
}
