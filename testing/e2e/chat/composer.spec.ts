import { mkdir, writeFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { fileBridge } from '#contract/bridge/file.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { systemBridge } from '#contract/bridge/system.ts';
import type { SendMessageRequest } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import type { Service } from '#service/start-service.ts';
import type { ScriptedShell } from '#testing/scripted-shell.ts';
import { chat, say, task } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

const files: string[] = [];

function giveFolder(shell: ScriptedShell, canWrite = true) {
  files.length = 0;
  shell
    .answer(storageBridge, {
      getDesktopConfig: () => ({ workingDirectory: '/home/ada/Agent', globalAccessShortcut: {}, recentWorkspaces: [] }),
    })
    .answer(systemBridge, { createDir: () => ({ success: true }) })
    .answer(fileBridge, {
      list: () => ({ success: true, items: [], duration: 0 }),
      write: (_caller, { file_path: path }) => {
        if (canWrite) files.push(path);
        return { success: canWrite, bytes_written: 0, error: 'The disk is full', duration: 0 };
      },
      move: () => ({ success: true, duration: 0 }),
    });
}

const box = (page: Page) => page.getByRole('textbox', { name: 'Enter your request...' });

const greeting = (page: Page) => page.getByRole('heading', { name: /cowork with me/ });

/** Pastes a text, or a picture that lies in no folder. */
async function paste(page: Page, text?: string) {
  await box(page).evaluate((editor, pasted) => {
    const clipboardData = new DataTransfer();
    if (pasted) clipboardData.setData('text/plain', pasted);
    else clipboardData.items.add(new File(['picture'], 'image.png', { type: 'image/png' }));
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, text);
}

const sentMessages = (service: Service) =>
  service.requests
    .filter(({ path }) => path.endsWith('send_msg'))
    .map(({ body }) => JSON.parse(String(body)) as SendMessageRequest);

test('a pasted picture outlives a reload in the middle of its upload', async ({ page, shell, service }) => {
  giveFolder(shell);
  await page.goto('/');
  const upload = service.hold('request_policy');
  await paste(page);
  await upload.arrived;
  await expect(page.getByTitle('image.png')).toContainText('%');
  await page.reload();
  upload.letGo();
  await expect(page.getByTitle('image.png')).not.toContainText('%');
  await say(page, 'What is on this picture?');
  await expect(chat(page).getByText('What is on this picture?')).toBeVisible();
  await expect.poll(() => sentMessages(service)[0]?.attachments?.[0]?.file.file_url).toMatch(/^http/);
});

test('a refused first message comes back with its file, in front of what was typed since', async ({
  page,
  shell,
  service,
}) => {
  giveFolder(shell);
  await page.goto('/');
  await paste(page);
  await expect(page.getByTitle('image.png')).toContainText('7B');
  await expect(page.getByTitle('image.png')).not.toContainText('%');
  await box(page).pressSequentially('What is on this picture?');
  service.plan({ path: 'send_msg', trouble: { status_code: 9, status_msg: 'No agent is free' } });
  const answer = service.hold('send_msg');
  await page.keyboard.press('Enter');
  await expect(greeting(page)).toHaveCount(0);
  await expect(page.getByText('No Task History')).toHaveCount(0);
  await page.keyboard.type('And who took it?');
  answer.letGo();

  await expect(page.getByText('No agent is free')).toBeVisible();
  await expect(box(page)).toHaveText('What is on this picture?\n\nAnd who took it?');
  await expect(box(page)).toBeFocused();
  await expect(greeting(page)).toBeVisible();
  await expect(page.getByTitle('image.png')).toBeVisible();
});

for (const [trouble, arrives] of [
  ['no answer', false],
  ['lost answer', true],
] as const) {
  test(`a page that ends while its message waits (${trouble}) finds out what became of it`, async ({
    page,
    shell,
    service,
  }) => {
    giveFolder(shell);
    await page.goto('/');
    service.plan({ path: 'send_msg', trouble });
    await say(page, 'Plan a trip');
    await expect(chat(page).getByText('Plan a trip')).toBeVisible();
    await page.keyboard.type('By boat');
    await expect.poll(() => sentMessages(service).length).toBe(1);
    await page.reload();
    if (arrives) {
      await task(page, /Plan a trip/).click();
      await expect(box(page)).toHaveText('By boat');
    } else await expect(box(page)).toHaveText('Plan a trip\n\nBy boat');
    expect(sentMessages(service)).toHaveLength(1);
  });
}

test('a pasted picture is sent with its address, and not before it has one', async ({ page, shell, service }) => {
  giveFolder(shell);
  await page.goto('/');
  service.plan({ path: 'request_policy', trouble: 500 });
  await paste(page);
  await expect(page.getByTitle('image.png')).toContainText('Upload failed');
  await box(page).fill('Look');
  await page.keyboard.press('Enter');
  await expect(page.getByText(/could not be uploaded/)).toBeVisible();

  const answer = service.hold('request_policy');
  await page.getByRole('button', { name: 'Upload image.png again' }).click();
  await box(page).press('Enter');
  await expect(page.getByText('Please wait for file upload to complete')).toBeVisible();
  expect(sentMessages(service)).toEqual([]);
  await expect(page.getByTitle('image.png')).toContainText('%');
  answer.letGo();
  await expect(page.getByTitle('image.png')).not.toContainText('%');
  await box(page).press('Enter');
  await expect.poll(() => sentMessages(service).length).toBe(1);
  const address = sentMessages(service)[0]?.attachments?.[0]?.file.file_url ?? '';
  expect(await (await fetch(address)).text()).toBe('picture');
  await expect(page.getByTitle('image.png')).toHaveCount(0);
});

test('a message leaves only after the long text that was pasted into it has become its file', async ({
  page,
  shell,
  service,
}) => {
  giveFolder(shell);
  const disk = Promise.withResolvers<void>();
  shell.answer(fileBridge, {
    write: async () => {
      await disk.promise;
      return { success: true, bytes_written: 0, duration: 0 };
    },
  });
  await page.goto('/');
  await box(page).fill('Sum this up');
  await paste(page, 'tide '.repeat(1001));
  await box(page).press('Enter');
  await expect(page.getByText('Please wait for file upload to complete')).toBeVisible();
  disk.resolve();
  await expect(page.getByTitle(/^pasted-text-/)).toHaveCount(1);
  await box(page).press('Enter');
  await expect.poll(() => sentMessages(service).map(({ attachments }) => attachments?.length)).toEqual([1]);
});

test('a long text becomes a file; it stays a text when the file cannot be written', async ({ page, shell }) => {
  giveFolder(shell);
  await page.goto('/');
  const text = 'tide '.repeat(1001);
  await paste(page, text);
  await paste(page, text);
  await expect(page.getByTitle(/^pasted-text-/)).toHaveCount(2);
  await expect(box(page)).toHaveText('');
  expect(new Set(files).size).toBe(2);

  giveFolder(shell, false);
  await paste(page, text);
  await expect(box(page)).toHaveText(text);
  await expect(page.getByTitle(/^pasted-text-/)).toHaveCount(2);
});

/** Drops files or folders of this machine, as a file manager does. */
async function drop(page: Page, ...paths: readonly string[]) {
  const place = await box(page).boundingBox();
  const [x, y] = [(place?.x ?? 0) + (place?.width ?? 0) / 2, (place?.y ?? 0) + 10];
  const session = await page.context().newCDPSession(page);
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
    await session.send('Input.dispatchDragEvent', {
      type,
      x,
      y,
      data: { items: [], files: [...paths], dragOperationsMask: 1 },
    });
  }
}

test('a choice with the mouse leaves the caret where one goes on writing; a dropped folder is refused', async ({
  page,
  shell,
}, testInfo) => {
  giveFolder(shell);
  const folder = testInfo.outputPath('photos');
  await mkdir(folder, { recursive: true });
  await writeFile(`${folder}.txt`, 'tides');
  await page.goto('/');
  await box(page).pressSequentially('Plan a trip');
  for (let step = 0; step < 'trip'.length; step += 1) await page.keyboard.press('ArrowLeft');

  const pick = async (button: string | RegExp, item: string | RegExp) => {
    await page.getByRole('button', { name: button }).click();
    await page.getByRole('menuitem', { name: item }).click();
  };
  const choices: Readonly<Record<string, () => Promise<unknown>>> = {
    model: () => pick(/^Model/, 'Deep'),
    folder: () => pick('Agent', 'Agent'),
    tool: async () => {
      await pick('Tools', /^Browser Expert/);
      await page.getByRole('heading', { name: /cowork with me/ }).click();
    },
    'menu closed by its button': async () => {
      await page.getByRole('button', { name: 'Tools' }).click();
      await page.getByRole('button', { name: 'Tools' }).click();
    },
    scenario: () => page.getByRole('button', { name: 'Research' }).click(),
    'scenario removed': () => page.getByRole('button', { name: 'Remove Research' }).click(),
    'another scenario': () => pick(/^More$/, 'Slides'),
    'dropped file': async () => {
      await drop(page, `${folder}.txt`);
      await expect(page.getByTitle('photos.txt')).toBeVisible();
    },
    'file removed by keyboard': () => page.getByRole('button', { name: 'Remove photos.txt' }).press('Enter'),
    'another dropped file': () => drop(page, `${folder}.txt`),
    'removed file': () => page.getByRole('button', { name: 'Remove photos.txt' }).click(),
    'dropped folder': async () => {
      // The notice goes after some seconds: it is looked for from the start.
      const notice = expect(page.getByText("“photos” can't be read")).toBeVisible();
      await drop(page, folder);
      await notice;
      await expect(page.getByTitle('photos')).toHaveCount(0);
    },
  };
  let typed = 'Plan a ';
  for (const [name, choose] of Object.entries(choices)) {
    await choose();
    await expect(box(page), name).toBeFocused();
    await page.keyboard.type('x');
    typed += 'x';
    await expect(box(page), name).toHaveText(`${typed}trip`);
  }

  // Text on the page is selected in one go, also while a menu is open.
  await page.getByRole('button', { name: 'Tools' }).click();
  await expect(page.getByRole('menuitem').first()).toBeVisible();
  const { x = 0, y = 0, width = 0, height = 0 } = (await greeting(page).boundingBox()) ?? {};
  await page.mouse.move(x + 1, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x + width - 1, y + height / 2);
  await page.mouse.up();
  await expect(page.getByRole('menuitem')).toHaveCount(0);
  expect(await page.evaluate(() => String(getSelection()))).toContain('cowork with me');

  await page.getByRole('button', { name: /^Model/ }).focus();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('menuitem').first()).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: /^Model/ })).toBeFocused();
});

test('after "Stop Task" one goes on writing, also when the agent ends by itself under the finger', async ({
  page,
  shell,
  service,
}) => {
  giveFolder(shell);
  const stop = page.getByRole('button', { name: 'Stop Task' });
  const work = { ...service.pace };
  service.pace.chunkDelay = Infinity;
  await page.goto('/');
  await say(page, 'Plan a trip');
  await stop.click();
  await expect(stop).toHaveCount(0);
  await page.keyboard.type('By boat');
  await expect(box(page)).toHaveText('By boat');

  // Who sends by a double click stops nothing by its second half.
  await page.getByRole('button', { name: 'Send' }).hover();
  await page.mouse.down();
  await page.mouse.up();
  await expect(stop).toBeVisible();
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await stop.hover();
  await page.mouse.down();
  Object.assign(service.pace, work);
  await expect(stop).toHaveCount(0);
  await page.mouse.up();
  await page.keyboard.type('And back');
  await expect(box(page)).toHaveText('And back');

  // The same after a click on the chat that closes a menu.
  await page.getByRole('button', { name: 'Tools' }).click();
  await expect(page.getByRole('menuitem').first()).toBeVisible();
  await chat(page).getByText('Plan a trip').click();
  await page.keyboard.type(' again');
  await expect(box(page)).toHaveText('And back again');
  expect(service.requests.filter(({ path }) => path.endsWith('stop_run_agent'))).toHaveLength(1);
});

test('what is sent while the agent is being stopped goes out after that', async ({ page, shell, service }) => {
  giveFolder(shell);
  service.pace.chunkDelay = Infinity;
  await page.goto('/');
  await say(page, 'Plan a trip');
  const sendWhileStopping = async (text: string) => {
    const stopping = service.hold('stop_run_agent');
    await page.getByRole('button', { name: 'Stop Task' }).click();
    await stopping.arrived;
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
    return stopping;
  };
  (await sendWhileStopping('By boat')).letGo();
  await expect(chat(page).getByText('By boat')).toBeVisible();
  expect(sentMessages(service)).toHaveLength(2);

  // What is no longer in the box doesn't.
  const stopping = await sendWhileStopping('By car');
  await page.keyboard.press('Control+A');
  await page.keyboard.type('By train');
  stopping.letGo();
  await expect(page.getByRole('button', { name: 'Stop Task' })).toBeHidden();
  await page.keyboard.press('Enter');
  await expect(chat(page).getByText('By train')).toBeVisible();
  expect(sentMessages(service)).toHaveLength(3);
});

test('a word that an input method is at work on when the clicked task comes ends in that task', async ({
  page,
  shell,
  service,
}) => {
  giveFolder(shell);
  service.addChat({ chat_title: 'Tides' }, [{ msg_type: MessageType.User, msg_content: 'About Tides' }]);
  await page.goto('/');
  const found = service.hold('get_chat_detail');
  await task(page, 'Tides').click();
  await found.arrived;
  await box(page).click();
  await page.keyboard.type('Say ');
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', { text: 'nihao', selectionStart: 5, selectionEnd: 5 });
  await expect(box(page)).toHaveText('Say nihao');
  found.letGo();
  await expect(chat(page).getByText('About Tides')).toBeVisible();
  await keyboard.send('Input.insertText', { text: '你好' });
  await expect(box(page)).toHaveText('Say 你好');
  await page.getByRole('button', { name: 'New Task' }).click();
  await expect(box(page)).toHaveText('');
});
