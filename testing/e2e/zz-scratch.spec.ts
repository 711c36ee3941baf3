import { MessageType } from '#contract/records/message.ts';
import { chat, say } from '#testing/chat-page.ts';
import { expect, test } from '#testing/tab-test.ts';

test.beforeEach(({ shell: _shell }) => {});
const OUT = '/work/trees/messages/.data/shots';

test('follow', async ({ page, service }) => {
  await page.setViewportSize({ width: 900, height: 700 });
  const turn = [
    { msg_type: MessageType.User, msg_content: 'And yesterday?' },
    { msg_type: MessageType.Agent, msg_content: 'High tide was at noon.\n\n'.repeat(20) },
  ];
  const { chat_id: chatId } = service.addChat({ chat_title: 'Tides' }, [...turn, ...turn]);
  await page.goto(`/chat?id=${chatId}`);
  await say(page, 'Write a long answer');
  await page.waitForTimeout(2500);
  await page.getByRole('button', { name: 'Go to the end' }).click();
  await page.waitForTimeout(1500);
  await page.screenshot({ path: `${OUT}/follow-1.png` });
  await page.mouse.move(400, 300);
  await page.mouse.wheel(0, -300);
  await page.waitForTimeout(1000);
  await page.screenshot({ path: `${OUT}/follow-2.png` });
  service.cut(6000);
  await page.waitForTimeout(3500);
  await page.screenshot({ path: `${OUT}/lost.png` });
  await page.waitForTimeout(6000);
  await page.screenshot({ path: `${OUT}/back.png` });
  await say(page, 'Make a report');
  await expect(chat(page).getByText('Agent has completed')).toBeVisible();
  await page.waitForTimeout(1000);
  await page.screenshot({ path: `${OUT}/report.png` });
});

test('chinese', async ({ page, service }) => {
  await page.setViewportSize({ width: 520, height: 760 });
  await page.emulateMedia({ colorScheme: 'dark' });
  await page.goto('/');
  await say(page, '比较渡轮');
  const chip = chat(page).getByRole('button', { name: 'Field Notes +1' });
  await expect(chip).toBeVisible();
  await page.waitForTimeout(3000);
  await chip.focus();
  await page.keyboard.press('ArrowRight');
  await page.waitForTimeout(400);
  await page.screenshot({ path: `${OUT}/zh-1.png` });
  await say(page, '发布一个网站');
  await page.waitForTimeout(6000);
  await page.screenshot({ path: `${OUT}/zh-2.png` });
});
