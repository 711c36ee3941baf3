import { type Browser, chromium, type Page } from 'playwright';
import { storageBridge } from '#contract/bridge/storage.ts';
import type { ProxyFetchOptions, ProxyFetchResult } from '#contract/bridge/proxy.ts';
import type { AuthTokens } from '#contract/records/settings.ts';
import { type Service, startService } from '#service/start-service.ts';
import { CHROMIUM } from '../testing/chromium.ts';
import { startPageHost } from '../testing/page-host.ts';
import { installShell } from '../testing/page-test.ts';
import { ScriptedShell } from '../testing/scripted-shell.ts';

/** The built pages of a tab with a service behind them, in plain Chromium. */
export interface ChatPage {
  readonly page: Page;
  readonly service: Service;
}

/** A shell that says yes to everything, and knows who is signed in. */
class WillingShell extends ScriptedShell {
  #accessToken: string;

  constructor(accessToken: string) {
    super();
    this.#accessToken = accessToken;
  }

  override readonly invoke = (channel: string, args: unknown[]) => {
    if (channel === storageBridge.setTokens.channel) this.#accessToken = (args[0] as AuthTokens).accessToken ?? '';
    return Promise.resolve({ success: true, accessToken: this.#accessToken });
  };
}

/** Requests go out from the page itself: the way through the test would count as the page's work. */
function fetchInPage() {
  const proxyFetch = async ({ url, method, headers, body }: ProxyFetchOptions): Promise<ProxyFetchResult> => {
    const response = await fetch(url, { method, headers, body });
    const { ok, status, statusText } = response;
    return { ok, status, statusText, headers: Object.fromEntries(response.headers), data: await response.text() };
  };
  Object.assign(desktopAPI, { proxyFetch });
}

export async function withChatPage<T>(work: (place: ChatPage) => Promise<T>, locale = 'en'): Promise<T> {
  const host = await startPageHost();
  const service = await startService();
  let browser: Browser | undefined;
  try {
    browser = await chromium.launch(CHROMIUM);
    const context = await browser.newContext({ viewport: { width: 1280, height: 800 } });
    const page = await context.newPage();
    await installShell(page, new WillingShell(service.signIn().accessToken), { serviceOrigin: service.origin, locale });
    await page.addInitScript(fetchInPage);
    await page.goto(host.origin);
    return await work({ page, service });
  } finally {
    await browser?.close();
    await service.close();
    host.close();
  }
}
