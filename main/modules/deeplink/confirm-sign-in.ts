import { type BrowserWindow, dialog } from 'electron';
import { getPageLanguage } from '#main/modules/store/settings-store.ts';

const TEXTS = {
  en: {
    message: 'Sign in with the account of this link?',
    detail:
      'A link brings an account, but no sign-in was started here in the last 15 minutes. Go on only if you have just signed in on our web site yourself.',
    buttons: ['Sign In', 'Cancel'],
  },
  zh: {
    message: '使用此链接中的账号登录？',
    detail: '有链接请求切换登录账号，但最近 15 分钟内未在本应用中发起登录。仅当您刚刚在我们的网站上亲自登录时才继续。',
    buttons: ['登录', '取消'],
  },
};

/** Asks about tokens that nobody here waits for: they may sign the user into someone else's account. */
export async function confirmSignIn(window: BrowserWindow | undefined): Promise<boolean> {
  const options = {
    type: 'warning' as const,
    ...TEXTS[getPageLanguage()],
    defaultId: 1,
    cancelId: 1,
  };
  const { response } = await (window ? dialog.showMessageBox(window, options) : dialog.showMessageBox(options));
  return response === 0;
}
