import { render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import ChinaLoginModal from './ChinaLoginModal.tsx';
import { PHONE_NEEDED } from './phone-rules.ts';

const ROBIN = { token: 'robins', userID: '1', realUserID: '2', userName: 'Robin' };
const done = { success: true } as const;

/** The bodies of the sign-ins that the service was asked for. */
let signIns: object[];
/** The service answers a phone number only then. */
let answerPhone: PromiseWithResolvers<void>;

const answer = (data: unknown, code = 0) => ({
  success: true,
  ok: true,
  status: 200,
  statusText: '',
  headers: {},
  data: { statusInfo: { code, message: '', serviceTime: 1 }, data },
});

beforeEach(async () => {
  await page.viewport(1200, 800);
  localStorage.clear();
  signIns = [];
  answerPhone = Promise.withResolvers();
  const shell = new ScriptedShell()
    .answer(proxyBridge, {
      proxyFetch: async (_caller, { url, body }) => {
        if (url.includes('getOpenData')) return answer({ unionID: 'robins-wechat' }) as never;
        if (!url.includes('login/phone')) return answer({}) as never;
        const request = JSON.parse(String(body)) as { phone?: string };
        signIns.push(request);
        if (!request.phone) return answer(null, PHONE_NEEDED) as never;
        await answerPhone.promise;
        return answer(ROBIN) as never;
      },
    })
    .answer(storageBridge, { setTokens: () => done, setUser: () => done });
  openPage(shell.globals({ edition: 'china' }));
});

const close = vi.fn<() => void>();
const dialog = (isOpen: boolean) => (
  <ThemeRoot>
    <Provider store={appStore}>
      <ChinaLoginModal isOpen={isOpen} request={{}} close={close} />
    </Provider>
  </ThemeRoot>
);

async function signInWithPhone() {
  await userEvent.fill(await screen.findByLabelText('手机号'), '13912345678');
  await userEvent.fill(screen.getByLabelText('验证码'), '123456');
  await userEvent.click(screen.getByRole('checkbox'));
  await userEvent.click(screen.getByRole('button', { name: '立即登录' }));
}

test('a WeChat account that was scanned and given up is not joined to the number of the next person', async () => {
  const { rerender } = render(dialog(true));
  const { contentWindow: source } = await screen.findByTitle<HTMLIFrameElement>('微信扫码登录');
  dispatchEvent(new MessageEvent('message', { source, data: { type: 'wechat:scanned', code: 'scan' } }));
  await screen.findByRole('dialog', { name: '绑定手机号' });
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(close).toHaveBeenCalled());
  rerender(dialog(false));

  rerender(dialog(true));
  answerPhone.resolve();
  await signInWithPhone();
  await waitFor(() => expect(appStore.getState().user.userName).toBe('Robin'));
  expect(signIns).toMatchObject([{ unionId: 'robins-wechat' }, { unionId: '', loginType: '', phone: '13912345678' }]);
  expect(JSON.stringify(localStorage)).not.toContain('robins-wechat');
});

test('an answer that comes after the user has given up signs nobody in', async () => {
  render(dialog(true));
  await signInWithPhone();
  await waitFor(() => expect(signIns).toHaveLength(1));
  await userEvent.keyboard('{Escape}');
  answerPhone.resolve();
  await new Promise((later) => setTimeout(later, 50));
  expect(appStore.getState().user.isLogin).toBe(false);
  expect(localStorage.getItem('_token')).toBeNull();
});
