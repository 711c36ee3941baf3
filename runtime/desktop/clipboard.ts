import type { Part } from '../part.ts';
import { anyHostPage } from '../windows/base-window.ts';

/** The desktop's clipboard through one of our windows, as only Chromium reaches it. */
export class Clipboard implements Part<Electron.Clipboard> {
  async readText() {
    const page = await anyHostPage();
    return page.evaluate(() => navigator.clipboard.readText());
  }
  async writeText(text: string) {
    const page = await anyHostPage();
    await page.evaluate((words) => navigator.clipboard.writeText(words), text);
  }
  clear() {
    this.writeText('').catch(() => {}); // without a window there is nothing to clear
  }
}
export const clipboard = new Clipboard();
