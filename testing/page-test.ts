import { test as base, type Page } from '@playwright/test';
import { BRIDGE, createBridge } from '#contract/bridge/bridge.ts';
import type { DesktopPlatform } from '#contract/bridge/desktop-platform.ts';
import { type PageHost, startPageHost } from './page-host.ts';
import { SCRIPTED_PLATFORM, ScriptedShell } from './scripted-shell.ts';

export { expect } from '@playwright/test';

/** Puts the scripted shell behind the bridge of a real page, before the page's first script. */
export async function installShell(page: Page, shell: ScriptedShell, platform: Partial<DesktopPlatform> = {}) {
  await page.exposeBinding('__invoke', (_source, channel: string, args: unknown[]) => shell.invoke(channel, args));
  for (const table of Object.values(BRIDGE)) {
    for (const entry of Object.values(table)) {
      if (entry.kind !== 'event') continue;
      shell.subscribe(entry.channel, (detail) => {
        const tell = ([name, payload]: [string, unknown]) =>
          void globalThis.dispatchEvent(new CustomEvent(name, { detail: payload }));
        page.evaluate(tell, [entry.channel, detail] as [string, unknown]).catch(() => {
          // The page is gone, and with it everyone who listened.
        });
      });
    }
  }
  await page.addInitScript({
    content: `(() => {
      const BRIDGE = ${JSON.stringify(BRIDGE)};
      const createBridge = ${createBridge.toString()};
      const subscribe = (channel, listener) => {
        const relay = (event) => listener(event.detail);
        addEventListener(channel, relay);
        return () => removeEventListener(channel, relay);
      };
      const local = { getPathForFile: () => ({ success: true, path: '' }) };
      Object.assign(globalThis, createBridge({ invoke: (channel, args) => __invoke(channel, args), subscribe }, local), {
        desktopPlatform: ${JSON.stringify({ ...SCRIPTED_PLATFORM, ...platform })},
      });
    })()`,
  });
}

/** Tests of built pages with a scripted shell: `page.goto('/login')`. */
export const test = base.extend<{ shell: ScriptedShell }, { pages: PageHost }>({
  pages: [
    async ({}, use) => {
      const host = await startPageHost();
      await use(host);
      host.close();
    },
    { scope: 'worker' },
  ],
  baseURL: async ({ pages }, use) => use(pages.origin),
  shell: async ({ page }, use) => {
    const shell = new ScriptedShell();
    await installShell(page, shell);
    await use(shell);
  },
});
