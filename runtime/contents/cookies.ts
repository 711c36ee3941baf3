import { EventEmitter } from 'node:events';
import type { Params, Session as Page } from '../browser/devtools.ts';
import type { Part } from '../part.ts';
import { toBrowserUrl } from '../server/addresses.ts';

const SAME_SITE = { Strict: 'strict', Lax: 'lax', None: 'no_restriction' } as const;
const TO_SAME_SITE = { strict: 'Strict', lax: 'Lax', no_restriction: 'None', unspecified: undefined } as const;

/** The protocol reaches cookies only through a page of their session. */
export class Cookies extends EventEmitter implements Part<Electron.Cookies> {
  readonly #getPage: () => Promise<Page>;

  constructor(getPage: () => Promise<Page>) {
    super();
    this.#getPage = getPage;
  }

  async get(filter: Electron.CookiesGetFilter): Promise<Electron.Cookie[]> {
    const page = await this.#getPage();
    const { cookies } = filter.url
      ? await page.send('Network.getCookies', { urls: [toBrowserUrl(filter.url)] })
      : await page.send('Network.getAllCookies');
    return cookies.filter((cookie: Params) => isWanted(cookie, filter)).map(toElectron);
  }

  async set(details: Electron.CookiesSetDetails) {
    const page = await this.#getPage();
    const { url, name = '', value = '', domain, path, secure, httpOnly, expirationDate: expires, sameSite } = details;
    const place = { url: toBrowserUrl(url), name, value, domain, path, secure, httpOnly, expires };
    const { success } = await page.send('Network.setCookie', { ...place, sameSite: TO_SAME_SITE[sameSite ?? 'lax'] });
    if (!success) throw new Error('Setting cookie failed');
  }

  async remove(url: string, name: string) {
    const page = await this.#getPage();
    await page.send('Network.deleteCookies', { url: toBrowserUrl(url), name });
  }

  async flushStore() {} // Chromium does so by itself
}

function isWanted(cookie: Params, { name, domain, path, secure, session }: Electron.CookiesGetFilter) {
  if (cookie['domain'].endsWith('.localhost') && cookie['name'] === 'guard') return false; // our own server's
  const host = cookie['domain'].replace(/^\./, '');
  const wanted = domain?.replace(/^\./, '');
  if (wanted !== undefined && host !== wanted && !host.endsWith(`.${wanted}`)) return false;
  const asked = { name, path, secure, session };
  return Object.entries(asked).every(([field, value]) => value === undefined || cookie[field] === value);
}

function toElectron({ name, value, domain, path, secure, httpOnly, session, expires, sameSite }: Params) {
  const cookie = { name, value, domain, hostOnly: !domain.startsWith('.'), path, secure, httpOnly, session };
  const expiry = session ? {} : { expirationDate: expires };
  return {
    ...cookie,
    ...expiry,
    sameSite: SAME_SITE[sameSite as keyof typeof SAME_SITE] ?? 'unspecified',
  } as Electron.Cookie;
}
