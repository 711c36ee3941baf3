import type { WechatPageMessage, WechatPageQuery } from '#contract/frames/wechat-page.ts';

// Runs in a frame on the host for scripts of other makers. Of all that happens here our page hears only the scanned code.

declare const WxLogin: new (settings: object) => unknown;

const { script, appId, scanPage } = Object.fromEntries(
  new URLSearchParams(location.search),
) as unknown as WechatPageQuery;
const tellHost = (message: WechatPageMessage) => parent.postMessage(message, '*');

const STYLE = `
  .impowerBox .qrcode { width: 180px; height: 180px; margin-top: 0; border: 0 }
  .impowerBox .title, .impowerBox .info, .status_icon { display: none }
  .impowerBox .status { text-align: center }`;

const WECHAT_LOGIN_SETTINGS = {
  self_redirect: true,
  id: 'wxcode',
  appid: appId,
  scope: 'snsapi_login',
  redirect_uri: encodeURIComponent(scanPage),
  state: 'quenlo',
  href: `data:text/css;base64,${btoa(STYLE)}`,
};

addEventListener('message', ({ origin, data }: MessageEvent<{ quenloWebLoginCode?: unknown } | undefined>) => {
  const code = data?.quenloWebLoginCode;
  if (origin === new URL(scanPage).origin && typeof code === 'string' && code) {
    tellHost({ type: 'wechat:scanned', code });
  }
});

const element = document.createElement('script');
element.src = script;
element.onload = () => new WxLogin(WECHAT_LOGIN_SETTINGS);
element.onerror = () => tellHost({ type: 'wechat:failed' });
document.head.append(element);
