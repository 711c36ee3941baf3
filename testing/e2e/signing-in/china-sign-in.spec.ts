import type { Page } from '@playwright/test';
import { prepareDataFolder } from '#scripts/data-folder.ts';
import { type Application, expect, test } from '#testing/application.ts';

// The China edition signs in with a phone number and a code, or with WeChat.

/** Starts signed out, for somebody who has seen the slides. */
async function openLogin(application: Application): Promise<Page> {
  const localStorageConfig = { isOnboardingCompleted: true, showWebChatHistoryTips: false };
  process.env.APP_LOCALE = 'zh';
  prepareDataFolder(application.dataDir, application.home, {}, { localStorageConfig });
  await application.start();
  return application.page('/login');
}
test.afterEach(() => {
  delete process.env.APP_LOCALE;
});

const storedToken = (page: Page) => page.evaluate(() => desktopAPI.getTokens());

test('a phone number with its code opens the main window; a restricted one can appeal', async ({ application }) => {
  const { phones } = application.service.cloud;
  const login = await openLogin(application);
  const phone = login.getByPlaceholder('请输入手机号');
  const sendCode = login.getByRole('button', { name: '获取验证码' });
  const enter = login.getByRole('button', { name: '立即登录' });
  await expect(phone).toBeFocused();
  await expect(sendCode).toBeDisabled();

  await phone.fill('139 0013 0404');
  await sendCode.click();
  await expect(login.getByRole('dialog', { name: '申诉' })).toBeVisible();
  await login.getByRole('button', { name: '提交申诉' }).click();
  await expect(login.getByText('申诉已提交')).toBeVisible();
  const appeal = application.service.requests.find(({ path }) => path === '/public/app/ban_user_appeal');
  expect(appeal?.body.toString()).toBe('{"phone":"13900130404"}');

  await phone.fill('+86 139-1234-５６７８');
  await expect(phone).toHaveValue('13912345678');
  await sendCode.click();
  await expect(login.getByRole('button', { name: /重新发送\s+\d+s/ })).toBeDisabled();
  await expect(enter).toBeDisabled();
  await phone.press('Enter');
  await expect(login.getByText('请先阅读并同意用户协议与隐私政策')).toBeVisible();
  await expect(login.getByRole('checkbox')).toBeFocused();
  await login.keyboard.press('Space');
  await login.getByPlaceholder('请输入验证码').fill('000000');
  await login.keyboard.press('Enter');
  await expect(login.getByText('验证码错误或已失效')).toBeVisible();
  await login.getByPlaceholder('请输入验证码').fill(phones.messages[0]!.code);
  await login.keyboard.press('Enter');
  const tab = await application.page('/');
  await expect(tab.getByText('Robin Reed').first()).toBeVisible();
  expect(await storedToken(tab)).toMatchObject({ accessToken: expect.any(String) });
});

test('WeChat signs in, and asks for a phone number where there is none', async ({ application }) => {
  const { phones } = application.service.cloud;
  const login = await openLogin(application);
  const isShown = () => application.service.requests.some(({ path }) => path === '/connect/scanned');
  await expect.poll(isShown).toBe(true);
  phones.scan('newcomer');
  const bind = login.getByRole('dialog', { name: '绑定手机号' });
  await expect(bind).toBeVisible();
  await bind.getByPlaceholder('请输入手机号').fill('13912345678');
  await bind.getByRole('button', { name: '获取验证码' }).click();
  await expect.poll(() => phones.messages).toHaveLength(1);
  await bind.getByPlaceholder('请输入验证码').fill(phones.messages[0]!.code);
  await bind.getByRole('checkbox').check();
  await bind.getByRole('button', { name: '立即登录' }).click();
  await application.page('/');
  expect(phones.hasNumber('newcomer')).toBe(true);
});
