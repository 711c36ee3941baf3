import { z } from 'zod';
import { get, type Operations, post } from '../server/operation.ts';
import { type PhoneSignIns, WECHAT_USERS, type WechatUser } from '../store/phone-sign-ins.ts';
import { escapeHtml, page } from './page.ts';

/** Draws nothing that could be scanned, but looks like it: corners as every QR code has them, and dots. */
function codePicture(): string {
  const isCorner = (x: number, y: number) => (x < 8 && y < 8) || (x > 16 && y < 8) || (x < 8 && y > 16);
  const dots = Array.from({ length: 625 }, (_, index) => [index % 25, Math.floor(index / 25)] as const)
    .filter(([x, y]) => !isCorner(x, y) && (x * x * 7 + y * 13 + x * y * 5) % 9 < 4)
    .map(([x, y]) => `M${x} ${y}h1v1h-1z`);
  const corners = ['0 0', '18 0', '0 18'].map((at) => `M${at}m.5 .5h6v6h-6z`);
  const centres = ['2 2', '20 2', '2 20'].map((at) => `M${at}h3v3h-3z`);
  return `<svg class="qrcode" style="display: block" role="img" aria-label="QR code" viewBox="-1 -1 27 27"><path fill="#fff" d="M-1-1h27v27H-1z"/>
    <path d="${dots.join('')}${centres.join('')}"/><path fill="none" stroke="#000" d="${corners.join('')}"/></svg>`;
}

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
