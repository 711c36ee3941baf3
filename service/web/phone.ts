import { z } from 'zod';
import { get, type Operations, post } from '../server/operation.ts';
import { type PhoneSignIns, WECHAT_USERS, type WechatUser } from '../store/phone-sign-ins.ts';
import { escapeHtml, page } from './page.ts';
import { codePicture } from './code-picture.ts';

/** WeChat's own script, as a site loads it. */
const SCRIPT = `const wechat = new URL(document.currentScript.src).origin;
function WxLogin({ id, redirect_uri, ...settings }) {
  const frame = document.createElement('iframe');
  frame.scrolling = 'no';
  frame.src = wechat + '/connect/qrconnect?' + new URLSearchParams(settings) + '&redirect_uri=' + redirect_uri;
  document.getElementById(id).replaceChildren(frame);
}`;

/** Runs beside the QR code: leads back to our site when a phone has scanned it. */
const WAIT = `const shown = new URLSearchParams(location.search);
setInterval(async () => {
  const { code } = await (await fetch('/connect/scanned?after=' + document.body.dataset.scans)).json();
  if (code) location.replace('/wxscan?' + new URLSearchParams({ code, state: shown.get('state') }));
}, 300);`;

const html = (content: string) =>
  new Response(`<!doctype html><meta charset="utf-8">${content}`, { headers: { 'content-type': 'text/html' } });

/** What somebody in China has in the hand while they sign in: the messages on the phone, and WeChat. */
export function phonePages(phones: PhoneSignIns): readonly Operations[] {
  const phone = () => {
    const messages = phones.messages.map((message) => `<p>${message.phone}: <strong>${message.code}</strong></p>`);
    const people = Object.entries(WECHAT_USERS).map(
      ([id, name]) => `<button name="user" value="${id}">${name}</button><br>`,
    );
    return page(
      'Phone',
      `<h1>Phone</h1><h2>Messages</h2>${messages.join('') || '<p class="quiet">No code has arrived.</p>'}
      <h2>WeChat</h2><p>Scan the QR code that the application shows, as</p><form method="post">${people.join('')}</form>`,
      { wide: true },
    );
  };
  return [
    {
      '/phone': get(phone, 'open'),
      '/connect/zh_CN/htmledition/js/wxLogin.js': get(
        () => new Response(SCRIPT, { headers: { 'content-type': 'text/javascript' } }),
        'open',
      ),
      '/connect/qrconnect': get(({ query, headers }) => {
        // WeChat leads back to the sites that it knows, and to no other.
        if (query.get('redirect_uri') !== `http://${headers.host}/wxscan`) return html('redirect_uri 参数错误');
        return html(`<link rel="stylesheet" href="${escapeHtml(query.get('href') ?? '')}">
          <body style="margin: 0" class="impowerBox" data-scans="${phones.scans.length}">
          ${codePicture()}<script>${WAIT}</script>`);
      }, 'open'),
      '/connect/scanned': get(
        ({ query }) => Response.json({ code: phones.scans[Number(query.get('after'))]?.code }),
        'open',
      ),
      // The page of our site to which WeChat leads back.
      '/wxscan': get(
        () =>
          html(`<script>
            const quenloWebLoginCode = new URLSearchParams(location.search).get('code');
            parent.postMessage({ quenloWebLoginCode }, '*');</script>`),
        'open',
      ),
    },
    {
      '/phone': post(
        { user: z.enum(Object.keys(WECHAT_USERS) as WechatUser[]) },
        ({ user }) => {
          phones.scan(user);
          return phone();
        },
        'open',
      ),
    },
  ];
}
