import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { get, type Operations, post } from '../server/operation.ts';
import type { ReceivedRequest } from '../server/request.ts';
import { escapeHtml, page } from './page.ts';

interface Article {
  readonly id: string;
  readonly name: string;
  readonly price: number;
  readonly text: string;
}

const ARTICLES: readonly Article[] = [
  { id: 'tide-clock', name: 'Tide clock', price: 49, text: 'One hand, round in 12 hours and 25 minutes.' },
  { id: 'ship-clock', name: 'Ship’s clock', price: 120, text: 'Brass, strikes the watches.' },
  { id: 'oil-coat', name: 'Oilskin coat', price: 89, text: 'Keeps the rain where it belongs.' },
  { id: 'lantern', name: 'Storm lantern', price: 35, text: 'Burns for twenty hours.' },
  { id: 'chart', name: 'Chart of the bay', price: 18, text: 'Depths, wrecks and the way in.' },
  { id: 'mug', name: 'Enamel mug', price: 12, text: 'Survives a fall from the pier.' },
];

/** Who visits the shop, by the cookie of their browser. */
interface Visitor {
  readonly basket: string[];
  customer?: string;
  readonly orders: string[][];
}

const STYLE = `<style>
  nav { display: flex; gap: 16px; align-items: center; margin: -16px 0 24px; padding-bottom: 12px; border-bottom: 1px solid var(--line); }
  nav b { margin-right: auto; }
  form.search { display: flex; gap: 8px; margin-bottom: 20px; }
  input, select { font: inherit; color: inherit; width: 100%; padding: 9px 12px; border: 1px solid var(--line); border-radius: 10px; background: var(--page); }
  label { display: block; margin-bottom: 12px; }
  .articles { display: grid; grid-template-columns: repeat(auto-fill, minmax(180px, 1fr)); gap: 16px; list-style: none; margin: 0; padding: 0; }
  .articles li { display: flex; flex-direction: column; border: 1px solid var(--line); border-radius: 14px; padding: 16px; }
  .articles p { flex: 1; color: var(--quiet); font-size: 14px; line-height: 1.4; }
  .search button { width: auto; }
</style>`;

const names = (ids: readonly string[]) => ids.map((id) => ARTICLES.find((article) => article.id === id)?.name);
const total = (ids: readonly string[]) =>
  ids.reduce((sum, id) => sum + (ARTICLES.find((article) => article.id === id)?.price ?? 0), 0);
const goTo = (location: string, cookie?: string) =>
  new Response(null, { status: 303, headers: { location, ...(cookie && { 'set-cookie': cookie }) } });

const article = ({ id, name, price, text }: Article) => `<li><strong>${name}</strong><p>${text}</p>
  <form method="post" action="/shop/basket"><input type="hidden" name="article" value="${id}">
  <button aria-label="Add ${name} to the basket">€${price} · Add</button></form></li>`;

// As pages do that are drawn by a library: the attribute follows what is typed.
const SIGN_IN = `<h1>Sign in</h1><p class="quiet">Any name and password will do. The page asks only you, not the agent.</p>
  <form method="post" action="/shop/sign-in">
    <label>Name<input name="name" autocomplete="username" required></label>
    <label>Password<input name="password" type="password" autocomplete="current-password" required></label>
    <button>Sign in</button></form>
  <script>addEventListener('input', ({ target }) => target.setAttribute('value', target.value))</script>`;

const HELP = `<h1>Help</h1><p id="answer">The shop’s people answer in a window of their own.</p>
  <p><button onclick="open('/shop/help/window', 'help', 'popup,width=420,height=320')">Ask the shop</button></p>
  <p><a class="button" href="/shop/price-list.csv" download>Download the price list</a></p>
  <script>addEventListener('message', ({ data, origin }) => origin === location.origin && (answer.textContent = data))</script>`;
const HELP_WINDOW = `<h1>Robin from the shop</h1>
  <button onclick="opener.postMessage('Robin says: we are open until six.', location.origin); close()">Until when are you open?</button>`;

/** Everything that a page can do to whoever drives it. */
const TROUBLE = `<h1>A page that misbehaves</h1>
  <button onclick="alert('Are you still there?')">Ask something</button>
  <p></p><button onclick="for (;;);">Think for ever</button>
  <p></p><button onclick="for (let i = 0; i < 20; i++) open('/shop/help/window', '_blank', 'popup')">Open twenty windows</button>
  <p></p><button onclick="onbeforeunload = (event) => event.preventDefault()">Hold back whoever leaves</button>
  <p class="quiet">Its picture never comes.</p><img src="/sites/slow?seconds=3600" alt="" width="1" height="1">`;

/** A small shop on the web in which the agent buys for the user, who signs in. */
export function shop(): readonly Operations[] {
  const visitors = new Map<string, Visitor>();
  const visitorOf = ({ headers }: ReceivedRequest) =>
    visitors.get(/\bshop=([\w-]+)/.exec(headers.cookie ?? '')?.[1] ?? '');
  /** Opens an account of the shop for whoever does something there first. */
  const enter = (request: ReceivedRequest) => {
    const known = visitorOf(request);
    if (known) return { visitor: known };
    const id = randomUUID();
    const visitor: Visitor = { basket: [], orders: [] };
    visitors.set(id, visitor);
    return { visitor, cookie: `shop=${id}; Path=/shop; HttpOnly; SameSite=Lax` };
  };
  const show = (title: string, content: string, visitor?: Visitor) => {
    const links = `<nav><b><a href="/shop">Harbour Shop</a></b><a href="/shop/help">Help</a><a href="/shop/orders">Orders</a>
      <a href="/shop/basket">Basket (${visitor?.basket.length ?? 0})</a></nav>`;
    return page(`${title} - Harbour Shop`, `${STYLE}${links}${content}`, { wide: true });
  };
  /** For customers only; others sign in first and come back. */
  const forCustomers = (title: string, content: (visitor: Visitor) => string) =>
    get((request) => {
      const visitor = visitorOf(request);
      return visitor?.customer ? show(title, content(visitor), visitor) : goTo(`/shop/sign-in?next=${request.path}`);
    }, 'open');

  return [
    {
      '/shop': get((request) => {
        const wanted = request.query.get('q') ?? '';
        const found = ARTICLES.filter(({ name }) => name.toLowerCase().includes(wanted.toLowerCase()));
        const search = `<form class="search"><input type="search" name="q" aria-label="Search the shop" value="${escapeHtml(wanted)}">
          <button>Search</button></form>`;
        const list = found.length
          ? `<ul class="articles">${found.map(article).join('')}</ul>`
          : '<p>Nothing found.</p>';
        return show('Everything', search + list, visitorOf(request));
      }, 'open'),
      '/shop/basket': get((request) => {
        const visitor = visitorOf(request);
        const basket = visitor?.basket ?? [];
        const rows = names(basket).map((name) => `<tr><td>${name}</td></tr>`);
        const content = `<h1>Basket</h1><table>${rows.join('')}<tr><th>Total €${total(basket)}</th></tr></table>
          <a class="button" href="/shop/checkout">Go to the checkout</a>`;
        return show('Basket', basket.length ? content : '<h1>Basket</h1><p>It is empty.</p>', visitor);
      }, 'open'),
      '/shop/sign-in': get((request) => show('Sign in', SIGN_IN, visitorOf(request)), 'open'),
      '/shop/checkout': forCustomers(
        'Checkout',
        ({ customer = '', basket }) => `<h1>Checkout</h1><p>Signed in as ${escapeHtml(customer)}.</p>
          <p>${names(basket).join(', ')}: <strong>€${total(basket)}</strong></p>
          <form method="post" action="/shop/orders"><button>Order and pay</button></form>`,
      ),
      '/shop/orders': forCustomers('Orders', ({ orders }) => {
        const rows = orders.map((ids) => `<tr><td>${names(ids).join(', ')}</td><td>€${total(ids)}</td></tr>`);
        return `<h1>Orders</h1>${rows.length ? `<table>${rows.join('')}</table>` : '<p>You have not ordered anything yet.</p>'}`;
      }),
      '/shop/help': get((request) => show('Help', HELP, visitorOf(request)), 'open'),
      '/shop/help/window': get(() => page('Robin from the shop', HELP_WINDOW), 'open'),
      '/shop/trouble': get((request) => show('Trouble', TROUBLE, visitorOf(request)), 'open'),
      '/shop/price-list.csv': get(() => {
        const rows = ARTICLES.map(({ name, price }) => `${name},${price}`);
        const headers = { 'content-type': 'text/csv', 'content-disposition': 'attachment; filename="price-list.csv"' };
        return new Response(['Article,Price', ...rows].join('\n'), { headers });
      }, 'open'),
    },
    {
      '/shop/basket': post(
        { article: z.enum(ARTICLES.map(({ id }) => id)) },
        ({ article: id }, request) => {
          const { visitor, cookie } = enter(request);
          visitor.basket.push(id);
          return goTo('/shop/basket', cookie);
        },
        'open',
      ),
      '/shop/sign-in': post(
        { name: z.string().min(1), password: z.string().min(1) },
        ({ name }, request) => {
          const { visitor, cookie } = enter(request);
          visitor.customer = name;
          const next = URL.parse(request.headers.referer ?? '')?.searchParams.get('next');
          return goTo(next?.startsWith('/shop/') ? next : '/shop', cookie);
        },
        'open',
      ),
      '/shop/orders': post(
        {},
        (_fields, request) => {
          const visitor = visitorOf(request);
          if (visitor?.customer && visitor.basket.length) visitor.orders.push(visitor.basket.splice(0));
          return goTo('/shop/orders');
        },
        'open',
      ),
    },
  ];
}
