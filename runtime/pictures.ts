import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { windowEvents, type BaseWindow } from './windows/base-window.ts';

/** Time for a page to fetch what it shows. */
const DELAY = 1_500;

/** Where nobody sees the windows: saves a picture of each one that opens, and says where it is. */
export function savePicturesTo(folder: string) {
  let number = 0;
  const save = async (window: BaseWindow) => {
    await Promise.race([once(window, 'ready-to-show'), once(window, 'closed')]);
    await sleep(DELAY);
    if (window.isDestroyed()) return;
    const title = window.getTitle();
    const name = title.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '-') || 'window';
    const file = path.resolve(folder, `${++number}-${name}.png`);
    const picture = await window.capture();
    mkdirSync(folder, { recursive: true });
    writeFileSync(file, picture, 'base64');
    console.log(`picture of "${title}": ${file}`);
  };
  windowEvents.on('opened', (window: BaseWindow) => {
    save(window).catch(window.logUnlessClosed);
  });
}
