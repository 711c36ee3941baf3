import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { Application } from '../testing/application.ts';
import { type Measurement, ratio } from './measurement.ts';

const CALLS = 500;
const MEGABYTE = 1024 * 1024;

const BARE_PRELOAD = `
const { contextBridge, ipcRenderer } = require('electron');
contextBridge.exposeInMainWorld('bare', {
  ask: (value) => ipcRenderer.invoke('bare:ask', value),
  fetch: () => ipcRenderer.invoke('bare:fetch'),
});`;

interface Doors {
  /** Takes a text of any length and answers shortly. */
  readonly ask: string;
  /** Answers a megabyte. */
  readonly fetch: string;
}
const OURS: Doors = { ask: 'tabAPI.closeTab', fetch: 'desktopAPI.getUser' };
const BARE: Doors = { ask: 'bare.ask', fetch: 'bare.fetch' };

const smallCalls = ({ ask }: Doors) => `(async () => {
  const start = performance.now();
  for (let call = 0; call < ${CALLS}; call += 1) await ${ask}('none');
  return performance.now() - start;
})()`;
const thereAndBack = ({ ask, fetch }: Doors) => `(async () => {
  const text = 'x'.repeat(${MEGABYTE});
  const start = performance.now();
  await ${ask}(text);
  await ${fetch}();
  return performance.now() - start;
})()`;

/** Compares a page of the application with one that reaches the runtime's messages without any code of ours. */
async function compare(work: (doors: Doors) => string): Promise<number> {
  const application = await Application.create();
  try {
    application.signIn();
    await application.start();
    const ours = await application.page('/');
    await ours.evaluate((length) => desktopAPI.setUser({ username: 'x'.repeat(length) }), MEGABYTE);
    const preload = join(application.folder, 'bare.cjs');
    writeFileSync(preload, BARE_PRELOAD);
    await application.electron.evaluate(
      async ({ BrowserWindow, ipcMain }, [path, length]) => {
        const user = { username: 'x'.repeat(length) };
        ipcMain.handle('bare:ask', () => ({ success: false, error: 'Tab not found' }));
        ipcMain.handle('bare:fetch', () => user);
        const window = new BrowserWindow({ webPreferences: { preload: path } });
        await window.loadURL('app://./log-viewer');
      },
      [preload, MEGABYTE] as const,
    );
    const bare = await application.page('/log-viewer');
    const run = (page: Page, doors: Doors) => () => page.evaluate<number>(work(doors));
    return await ratio(run(ours, OURS), run(bare, BARE));
  } finally {
    await application.close();
  }
}

export const measurements: readonly Measurement[] = [
  {
    name: `${CALLS} small bridge calls, against a bare handler`,
    goal: 1.5,
    unit: 'times',
    run: () => compare(smallCalls),
  },
  {
    name: '1 MB over the bridge and back, against a bare handler',
    goal: 1.3,
    unit: 'times',
    run: () => compare(thereAndBack),
  },
];
