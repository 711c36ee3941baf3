import { EventEmitter } from 'node:events';
import path from 'node:path';
import type { Session as Page } from '../browser/devtools.ts';
import { engine } from '../browser/engine.ts';
import { record } from '../desktop/record.ts';
import type { HostEvent } from '../pages/host-page.ts';
import type { Part } from '../part.ts';
import { toAppUrl } from '../server/addresses.ts';
import { APP_GUARD, FILE_GUARD } from '../server/loopback-server.ts';
import { protocol } from '../server/protocol.ts';
import { Cookies } from './cookies.ts';
import type { PausedRequests } from './paused-requests.ts';
import type { WebContents } from './web-contents.ts';
import { WebRequest } from './web-request.ts';

type PermissionHandler = NonNullable<Parameters<Electron.Session['setPermissionRequestHandler']>[0]>;
type PermissionCheck = NonNullable<Parameters<Electron.Session['setPermissionCheckHandler']>[0]>;
type Permission = Parameters<PermissionHandler>[1];

/** For these no view asks, so a site gets them with its first page or not at all. */
const SETTLED_PERMISSIONS = {
  notifications: 'notifications',
  'clipboard-read': 'clipboard-read',
  'clipboard-sanitized-write': 'clipboard-write',
} as const;

/** Electron's session: what the views of one partition share. */
export class WebSession extends EventEmitter implements Part<Electron.Session> {
  readonly partition: string;
  readonly #requests = new WebRequest();
  readonly #cookies = new Cookies(() => this.getPage());
  readonly #pages = new Map<WebContents, Page>();
  #servesApp = false;
  #userAgent: string | undefined;
  #permissionHandler: PermissionHandler | null = null;
  #permissionCheck: PermissionCheck | null = null;

  constructor(name: string) {
    super();
    this.partition = name || 'persist:default';
  }

  get webRequest() {
    return this.#requests as unknown as Electron.WebRequest;
  }
  get cookies() {
    return this.#cookies as unknown as Electron.Cookies;
  }
  get protocol() {
    this.#servesApp = true;
    return protocol as unknown as Electron.Protocol;
  }

  async addPage(contents: WebContents, page: Page, requests: PausedRequests) {
    this.#pages.set(contents, page);
    this.#requests.add(requests, contents);
    page.on('closed', () => {
      this.#pages.delete(contents);
      this.#requests.remove(requests);
    });
    await this.#admit(page); // each for itself: another one may close in the middle of it
  }

  /** Our own server answers only those who have its cookie. As in Electron, other sessions don't know app: by themselves. */
  async #admit(page: Page) {
    const mayUseApp = this.#servesApp || this === sessions.defaultSession;
    const cookies = mayUseApp ? [APP_GUARD, FILE_GUARD] : [FILE_GUARD];
    await Promise.all(cookies.map((cookie) => page.send('Network.setCookie', cookie)));
  }

  /** Any page of this session will do; where there is none yet, one opens that nobody sees. */
  async getPage() {
    const [page] = this.#pages.values();
    return page ?? sessions.openHiddenPage(this);
  }

  setUserAgent(userAgent: string) {
    this.#userAgent = userAgent;
  }
  getUserAgent() {
    return this.#userAgent ?? sessions.getDefaultUserAgent();
  }

  isPersistent() {
    return this.partition.startsWith('persist:');
  }
  getStoragePath() {
    return this.isPersistent() ? path.join(engine.profile, 'Default') : null;
  }

  setPermissionRequestHandler(handler: PermissionHandler | null) {
    this.#permissionHandler = handler;
  }
  setPermissionCheckHandler(handler: PermissionCheck | null) {
    this.#permissionCheck = handler;
  }

  /** Called before a page of this address loads. Without a handler everything is allowed, as in Electron. */
  async settlePermissions(contents: WebContents, browserUrl: string, isMainFrame: boolean) {
    const { origin } = new URL(browserUrl);
    if (origin === 'null') return;
    const requestingUrl = toAppUrl(browserUrl);
    const isGranted = (permission: Permission) =>
      this.#permissionCheck?.(contents as unknown as Electron.WebContents, permission, toAppUrl(`${origin}/`), {
        requestingUrl,
        isMainFrame,
      }) ?? true;
    const { devtools } = await engine.browser;
    const settle = ([permission, name]: [string, string]) => {
      const setting = isGranted(permission as Permission) ? 'granted' : 'denied';
      return devtools.send('Browser.setPermission', { permission: { name }, setting, origin });
    };
    await Promise.all(Object.entries(SETTLED_PERMISSIONS).map(settle));
  }

  /** Without a handler everything is allowed, as in Electron. */
  async mayUse(contents: WebContents, { permission, url }: Extract<HostEvent, { type: 'permission' }>) {
    const handler = this.#permissionHandler;
    if (!handler || permission === 'download') return true;
    const details = { requestingUrl: url, isMainFrame: true } as Parameters<PermissionHandler>[3];
    return new Promise<boolean>((resolve) => {
      handler(contents as unknown as Electron.WebContents, permission as Permission, resolve, details);
    });
  }

  async clearStorageData() {
    const page = await this.getPage();
    await page.send('Network.clearBrowserCookies');
    const [contents] = this.#pages.keys();
    await contents?.callElement('clearData', {}, { localStorage: true, indexedDB: true, persistentCookies: true });
    await this.#admit(page);
  }
  async clearCache() {
    const page = await this.getPage();
    await page.send('Network.clearBrowserCache');
  }

  async setProxy() {} // Chromium and Node follow the environment's proxy
  setSpellCheckerEnabled() {}
  setSpellCheckerLanguages() {}
  /** Chromium writes what pages have stored when it likes, here as always. */
  flushStorageData() {
    record('session.flushStorageData', this.partition);
  }
}

class Sessions {
  readonly #all = new Map<string, WebSession>();
  /** Given by the application, whose name stands in it. */
  getDefaultUserAgent = () => '';
  /** Given by the windows, as only they can hold a page. */
  openHiddenPage: (session: WebSession) => Promise<Page> = () => Promise.reject(new Error('There is no window'));

  get defaultSession() {
    return this.fromPartition('');
  }
  fromPartition(name: string) {
    const session = this.#all.get(name) ?? new WebSession(name);
    this.#all.set(name, session);
    return session;
  }
}
export const sessions = new Sessions();
