import type { Page } from '@playwright/test';
import { notificationBridge } from '#contract/bridge/notification.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { McpServerSource } from '#contract/records/connector.ts';
import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { Service } from '#service/start-service.ts';
import { findBarriers } from '#testing/barriers.ts';
import { chat, tasks } from '#testing/chat-page.ts';
import { installShell } from '#testing/page-test.ts';
import { expect, test } from '#testing/tab-test.ts';

test.beforeEach(({ shell, service }) => {
  shell.answer(notificationBridge, { showNotification: () => ({ success: true }) });
  Object.assign(service.pace, { stepDelay: 100, chunkDelay: 5 });
});

const field = (page: Page, name: string) => page.getByRole('textbox', { name });
const configure = (page: Page) => page.getByText('Configure', { exact: true }).click();
const leave = (page: Page) => page.getByRole('button', { name: 'Back to experts' }).click();
const addressOf = ({ id, chat_id }: { id: number; chat_id?: number }, isEdit = false) =>
  `/expert/draft?${isEdit ? `is_edit=true&expert_id=${id}&` : ''}draft_chat_id=${chat_id}`;

async function beginExpert(page: Page): Promise<void> {
  await page.goto('/experts');
  // Before the page knows its user, the button would ask them to sign in.
  await expect(page.getByRole('button', { name: 'Account menu: Robin Reed' })).toBeVisible();
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await configure(page);
}

async function tellBuilder(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Tell me what kind of expert you need' }).fill(text);
  await page.keyboard.press('Enter');
}
const draftOf = ({ cloud }: Service, { chat_id: chatId = 0 }) => cloud.experts.draftIn(chatId).expert;

test('an expert is told to the agent, changed by hand, tried, published and used', async ({ page, service }) => {
  service.pace.stepDelay = Infinity;
  await beginExpert(page);
  await tellBuilder(page, 'Create an expert that reviews contracts');
  await expect(field(page, 'Name')).toBeDisabled();
  service.pace.stepDelay = 100;
  await expect(field(page, 'Name')).toHaveValue('Contract expert');
  await expect(field(page, 'Instructions')).toHaveValue(/reviews contracts/);
  await expect(page.getByText('Source reader')).toBeVisible();
  await expect(field(page, 'Name')).toBeEnabled();

  await field(page, 'Name').fill('Clause checker');
  await page.getByText('Preview', { exact: true }).click();
  await page.getByRole('textbox', { name: 'Type to chat with Clause checker' }).fill('What about clause 4?');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('region', { name: 'Preview' }).getByText('Clause checker here')).toBeVisible();

  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await page.getByRole('radio', { name: 'Everyone' }).check();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page
    .getByRole('button', { name: /Clause checker/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Start Chat' }).click();
  await page.getByRole('textbox', { name: 'Type to chat with Clause checker' }).fill('And clause 5?');
  await page.keyboard.press('Enter');
  await expect(chat(page).getByText('You asked: And clause 5?')).toBeVisible();
  await expect(tasks(page).getByRole('button', { name: 'And clause 5' })).toBeVisible();
  await expect(tasks(page).getByRole('listitem')).toHaveCount(1);
});

test('what is typed without a network outlives the page, and is saved when the network returns', async ({
  page,
  service,
}) => {
  const expert = service.cloud.experts.create({ name: 'Clerk', description: 'Files things' });
  await page.goto(addressOf(expert, true));
  await expect(field(page, 'Name')).toHaveValue('Clerk');
  service.plan({ path: 'update_draft', trouble: 503, times: 0 });
  await field(page, 'Instructions').fill('Sort by date');
  await expect(page.getByText('Draft, not saved yet')).toBeVisible();
  await leave(page);
  await expect(page.getByText('Leave without your latest changes?')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();

  await page.reload();
  await expect(field(page, 'Instructions')).toHaveValue('Sort by date');
  service.clearTroubles();
  service.cut();
  await expect.poll(() => draftOf(service, expert).instructions_text).toBe('Sort by date');
  await expect(page.getByText('Draft', { exact: true })).toBeVisible();
});

test('whoever leaves while a slow service still saves is let out as soon as it has', async ({ page, service }) => {
  const expert = service.cloud.experts.create({ name: 'Clerk', description: 'Files things' });
  await page.goto(addressOf(expert, true));
  const saving = service.hold('update_draft');
  await field(page, 'Instructions').fill('Sort by date');
  await leave(page);
  const question = page.getByRole('dialog', { name: 'Leave without your latest changes?' });
  await expect(question).toBeVisible();
  saving.letGo();
  await expect(question).toBeHidden();
  await page.getByRole('button', { name: 'Keep draft' }).click();
  await expect(page).toHaveURL(/tab=my_experts/);
  expect(draftOf(service, expert).instructions_text).toBe('Sort by date');
});

test('an expert gets connectors, a sub-agent and a secret; whoever leaves in the middle of a word loses none of it', async ({
  page,
  service,
}) => {
  const { connectors, experts } = service.cloud;
  const address = { base_url: `${service.origin}/mcp/tides`, mcp_server_type: McpServerSource.UserCustomized };
  connectors.save({ server_name: 'Tides', ...address });
  const ofAnother = { name: 'Ferries', url: 'https://ferries.example/mcp' };
  const expert = experts.create({ name: 'Clerk', description: 'Files things', mcp_custom_configs: [ofAnother] });
  await page.goto(addressOf(expert, true));
  await page.getByRole('button', { name: 'Select MCP for your expert' }).click();
  await page.getByRole('menuitem', { name: /Tides/ }).click();

  await page.getByRole('button', { name: 'Create Subagent' }).click();
  const dialog = page.getByRole('dialog');
  for (const name of ['Name', 'Description', 'System Prompt']) await field(page, name).last().fill('Reader');
  await dialog.getByRole('checkbox', { name: /Tides/ }).check();
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await expect(dialog).toHaveCount(0);
  await page.getByRole('button', { name: 'Add Environment Variables' }).click();
  await page.getByPlaceholder('Key Name').fill('LAW_KEY');
  await page.getByPlaceholder('Key Value').fill('s3cret');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('LAW_KEY')).toBeVisible();
  await expect(dialog).toHaveCount(0);

  await field(page, 'Instructions').fill('Sort by da');
  await page.evaluate(() => {
    history.pushState(null, '', '/experts');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page.getByRole('tab', { name: 'My experts' })).toBeVisible();
  const tides = { name: 'Tides', url: address.base_url };
  await expect
    .poll(() => experts.draftIn(expert.chat_id ?? 0))
    .toMatchObject({
      expert: {
        instructions_text: 'Sort by da',
        mcp_custom_configs: [ofAnother, tides],
        sub_agents: [{ name: 'Reader', expert_mcp_custom_configs: [tides] }],
      },
      data: { environments: { LAW_KEY: 's3cret' } },
    });
});

test('two tabs and the agent change one draft, and nobody undoes what another has done', async ({
  page,
  service,
  shell,
  context,
}) => {
  const expert = service.cloud.experts.create({ name: 'Clerk', description: 'Files things' });
  const other = await context.newPage();
  await installShell(other, shell, { serviceOrigin: service.origin });
  for (const tab of [page, other]) {
    await tab.goto(addressOf(expert, true));
    await expect(field(tab, 'Name')).toHaveValue('Clerk');
  }
  service.cloud.experts.changeDraft(expert.chat_id ?? 0, { need_supabase: true });
  await field(page, 'Name').fill('Head clerk');
  await field(other, 'Instructions').fill('Sort by date');
  await expect
    .poll(() => draftOf(service, expert))
    .toMatchObject({ name: 'Head clerk', instructions_text: 'Sort by date', need_supabase: true });
});

test('a run that ends while the network is away leaves the form open, and the builder is no task', async ({
  page,
  service,
}) => {
  const expert = service.cloud.experts.create();
  service.pace.stepDelay = Infinity;
  await page.goto(addressOf(expert));
  await configure(page);
  await tellBuilder(page, 'Create an expert that reviews contracts');
  await expect(field(page, 'Name')).toBeDisabled();
  service.cut(Infinity);
  service.pace.stepDelay = 100;
  await expect.poll(() => service.cloud.chats.find(expert.chat_id ?? 0)?.chat_status).toBe(ChatStatus.Finished);
  service.cut();
  await expect(field(page, 'Name')).toBeEnabled();
  await expect(chat(page).getByText('Your expert is ready to be tried')).toBeVisible();
  await leave(page);
  await page.getByRole('button', { name: 'Keep draft' }).click();
  await expect(page.getByRole('button', { name: /Contract expert/ })).toBeVisible();
  await expect(tasks(page).getByRole('listitem')).toHaveCount(0);
});

test('a key that the agent asks for while it builds an expert can be given, also after a reload', async ({
  page,
  service,
}) => {
  const expert = service.cloud.experts.create({ name: 'Clerk', description: 'Files things' });
  const { chat_id: chatId = 0 } = expert;
  await page.goto(addressOf(expert));
  await expect(page.getByText('What would you like to make?')).toBeVisible();
  const tool_call = { tool_call_id: 'ask', tool_call_name: 'get_secrets', tool_type: ToolType.GetSecrets };
  const args = { tool_call_args: JSON.stringify({ secret_keys: ['LAW_KEY'] }), tool_call_status: ToolCallStatus.Start };
  service.cloud.feed.message(chatId, {
    msg_type: MessageType.Agent,
    msg_content: '',
    tool_call: { ...tool_call, ...args },
  });
  service.cloud.feed.status(chatId, ChatStatus.WaitInput);
  await expect(page.getByLabel('LAW_KEY')).toBeVisible();
  await page.reload();
  await page.getByLabel('LAW_KEY').fill('s3cret');
  await page.getByRole('button', { name: 'Submit' }).click();
  const kept = () => service.cloud.chats.find(chatId)?.backend_config?.sensitive_param;
  await expect.poll(kept).toEqual({ LAW_KEY: 's3cret' });
});

test('only a draft that is new and empty goes when its builder is left', async ({ page, service }) => {
  const { experts } = service.cloud;
  const [empty, written] = [experts.create(), experts.create()];
  const filled = experts.create({ instructions_text: 'Sort by date' });
  const isThere = ({ id }: { id: number }) => experts.all().some((expert) => expert.id === id);
  for (const expert of [empty, written, filled]) {
    // A quick user leaves before it is known that nothing was said yet.
    if (expert === empty) service.hold('chat/get_chat_detail');
    await page.goto(addressOf(expert));
    await expect(page.getByText('My expert')).toBeVisible();
    if (expert === written) await page.getByRole('textbox', { name: 'Tell me what kind' }).fill('An expert that');
    await leave(page);
    if (expert !== empty) await page.getByRole('button', { name: 'Keep draft' }).click();
    await expect(page).toHaveURL(/\/experts/);
    // The page asks and deletes while the user goes on.
    if (expert === empty) await expect.poll(() => isThere(empty)).toBe(false);
  }
  expect([empty, written, filled].map(isThere)).toEqual([false, true, true]);
});

test('an expert that was published elsewhere meanwhile is not deleted as an empty draft', async ({
  page,
  service,
  shell,
}) => {
  const { experts } = service.cloud;
  const expert = experts.create();
  const { chat_id: chatId = 0 } = expert;
  await page.goto(addressOf(expert));
  await expect(page.getByText('My expert')).toBeVisible();
  await expect(page.getByText('What would you like to make?')).toBeVisible();
  experts.changeDraft(chatId, { name: 'Clerk', instructions_text: 'Sort by date' });
  experts.publish(chatId, ExpertVisibility.Published);
  const looked = () => service.requests.filter(({ path }) => path.endsWith('expert/get_draft')).length;
  const before = looked();
  shell.send(systemBridge.onMenuNewChat, undefined);
  await expect(page).toHaveURL('/');
  await expect.poll(looked).toBeGreaterThan(before);
  // What follows from the look would have come before the next answer.
  await page.goto('/experts');
  await expect(page.getByRole('button', { name: /Clerk/ })).toBeVisible();
  expect(service.requests.some(({ path }) => path.endsWith('expert/delete'))).toBe(false);
});

for (const colorScheme of ['light', 'dark'] as const) {
  test(`the builder has no serious barrier in the ${colorScheme} theme, and everyone gets no second expert of a kind`, async ({
    page,
    service,
  }) => {
    const envs = ['LAW_KEY'];
    const { experts } = service.cloud;
    const setup = { name: 'Clerk', description: 'Files things', envs };
    experts.publish(experts.create(setup).chat_id ?? 0, ExpertVisibility.Published);
    const expert = experts.create(setup);
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    await page.goto(addressOf(expert, true));
    await expect(page.getByText('LAW_KEY')).toBeVisible();
    expect(await findBarriers(page)).toEqual([]);
    await page.getByText('Preview', { exact: true }).click();
    expect(await findBarriers(page)).toEqual([]);
    await page.getByRole('button', { name: 'Update' }).click();
    await expect(page.getByRole('radio', { name: 'Only me' })).toBeVisible();
    const confirm = page.getByRole('button', { name: 'Confirm' });
    await page.getByRole('radio', { name: 'Everyone' }).check();
    await expect(page.getByText('The expert already exists')).toBeVisible();
    await expect(confirm).toBeDisabled();
    expect(await findBarriers(page)).toEqual([]);
    await page.getByRole('radio', { name: 'Only me' }).check();
    await confirm.click();
    await expect(page).toHaveURL(/tab=my_experts/);
  });
}

test('Ctrl+Z takes back what was typed in one go, not letter by letter', async ({ page, service }) => {
  const expert = service.cloud.experts.create({
    name: 'Clerk',
    description: 'Files things',
    instructions_text: 'Sort',
  });
  await page.goto(addressOf(expert, true));
  for (const [name, text] of [
    ['Name', 'Clerk'],
    ['Instructions', 'Sort'],
  ] as const) {
    await expect(field(page, name)).toHaveValue(text);
    await field(page, name).press('End');
    await page.keyboard.type(' by date');
    await expect(field(page, name)).toHaveValue(`${text} by date`);
    await page.keyboard.press('ControlOrMeta+Z');
    await expect(field(page, name)).toHaveValue(text);
  }
});

test('a draft that nobody touched goes however the builder is left, but not with a reload', async ({
  page,
  service,
}) => {
  const drafts = () =>
    service.cloud.experts.all().filter(({ publish_status: status }) => status === ExpertVisibility.Draft);
  await beginExpert(page);
  await expect(field(page, 'Name')).toBeVisible();
  await page.reload();
  await configure(page);
  await expect(field(page, 'Name')).toBeVisible();
  expect(drafts()).toHaveLength(1);
  await page.goBack();
  await expect.poll(drafts).toEqual([]);
});

test('beyond ten sub-agents the button says why it adds none', async ({ page, service }) => {
  const sub_agents = Array.from({ length: 10 }, (_, index) => ({ name: `Helper ${index}` }));
  await page.goto(addressOf(service.cloud.experts.create({ name: 'Clerk', description: 'Files', sub_agents }), true));
  await page.getByRole('button', { name: 'Create Subagent' }).click();
  await expect(page.getByText('Maximum 10 subagents allowed')).toBeVisible();
});
