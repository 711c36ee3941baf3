import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { tellUser } from './tell-user.ts';
import { windowEvents, type BaseWindow } from './windows/base-window.ts';
import type { View } from './windows/view.ts';

const PAUSE = 1_000;
/** Some pages never come to rest. */
const PATIENCE = 30_000;

/** Where nobody sees the windows: saves a picture of each one that is shown, and says where it is. */
export function savePicturesTo(folder: string) {
  let number = 0;
  const save = async (window: BaseWindow) => {
    const picture = await pictureAtRest(window);
    const title = window.getTitle();
    const name = title.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '-') || 'window';
    const file = path.resolve(folder, `${++number}-${name}.png`);
    mkdirSync(folder, { recursive: true });
    writeFileSync(file, picture, 'base64');
    tellUser(`Picture of "${title}": ${file}`);
  };
  windowEvents.on('opened', (window: BaseWindow) => {
    const saveNow = () => void save(window).catch(window.logUnlessClosed);
    if (window.isVisible()) saveNow();
    else window.once('show', saveNow);
  });
}

/** The window once all its pages show something and nothing moves any more. */
async function pictureAtRest(window: BaseWindow) {
  let before: string | undefined;
  for (const end = Date.now() + PATIENCE; Date.now() < end; await sleep(PAUSE)) {
    const pages = [...(window.contentView as unknown as View).placed()];
    const isPainted = pages.every(({ contents, place }) => contents.hasContent || !place.isVisible);
    const picture = isPainted ? await window.capture() : undefined;
    if (picture !== undefined && picture === before) return picture;
    before = picture;
  }
  return window.capture();
}
