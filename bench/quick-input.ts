import { resolve } from 'node:path';
import { Application } from '../testing/application.ts';
import { type Measurement, ratio } from './measurement.ts';

/** Milliseconds until a window with one word has painted it. */
const openBareWindow = ({ electron }: Application) =>
  electron.evaluate(async ({ BrowserWindow }, file) => {
    const begin = performance.now();
    const window = new BrowserWindow();
    const isPainted = new Promise<void>((resolve) => window.once('ready-to-show', () => resolve()));
    await Promise.all([window.loadFile(file), isPainted]);
    const time = performance.now() - begin;
    window.destroy();
    return time;
  }, resolve('bench/start/empty.html'));

/** Milliseconds from the shortcut until the first letter stands in a quick-input window that was never open before. */
async function writeFirstLetter(application: Application): Promise<number> {
  const page = await application.page('/mini-chat');
  await page.getByRole('textbox').waitFor({ state: 'attached' });
  await page.waitForLoadState('networkidle');
  const time = await application.electron.evaluate(async ({ BrowserWindow }) => {
    const window = BrowserWindow.getAllWindows().find((one) => one.webContents.getURL().endsWith('/mini-chat'));
    const quickInput = window?.webContents;
    const isShown = new Promise<void>((resolve) => window?.once('focus', () => resolve()));
    const begin = performance.now();
    standin.testing.pressGlobalShortcut('Alt+A');
    await isShown;
    quickInput?.sendInputEvent({ type: 'char', keyCode: 'a' });
    await quickInput?.executeJavaScript(`new Promise((resolve) => {
      const look = () =>
        document.querySelector('[role=textbox]').textContent === 'a'
          ? requestAnimationFrame(() => setTimeout(resolve))
          : requestAnimationFrame(look);
      look();
    })`);
    return performance.now() - begin;
  });
  // What stays in the box is there again in the next round.
  await page.getByRole('textbox').fill('');
  await page.evaluate(() => void desktopAPI.miniChatClose());
  await page.waitForEvent('close');
  return time;
}

async function compare(): Promise<number> {
  const application = await Application.create();
  try {
    application.signIn();
    await application.start();
    return await ratio(
      () => writeFirstLetter(application),
      () => openBareWindow(application),
    );
  } finally {
    await application.close();
  }
}

export const measurements: readonly Measurement[] = [
  {
    name: 'shortcut to first letter in quick input, against opening an empty window',
    goal: 0.3,
    unit: 'times',
    run: compare,
  },
];
