import type { BrowserActionParams, BrowserBounds } from '#contract/bridge/browser.ts';
import { readInteger, readModifiers, readPoint } from './agent-arguments.ts';
import { toKeyStroke } from './key-strokes.ts';
import type { PageCall } from './page-call.ts';
import { clickField } from './pointer.ts';

/** As text, not as keys: so any script can be typed, and the user keeps the keyboard. */
async function insertText(page: PageCall, text: string) {
  const isDone = await page.run('insertText', text);
  if (!isDone) await page.send('Input.insertText', { text });
}

/** Our own script doesn't reach a field in a frame of another site, but the user's shortcut does. */
async function selectField(page: PageCall) {
  const isDone = await page.run('selectField');
  if (!isDone) await pressKey(page, { key: 'a', modifiers: process.platform === 'darwin' ? 'meta' : 'control' });
}

export async function type(page: PageCall, params: BrowserActionParams, size: BrowserBounds) {
  const { selector, text, clear = false } = params;
  if (typeof text !== 'string') throw new Error('There is no text to type');
  const point = readPoint(params, size);
  if (point) {
    await clickField(page, point, size);
    if (clear) await selectField(page);
  } else if (selector) await page.run('focus', selector, clear);

  const delay = readInteger(params.delay);
  if (!(delay > 0)) return insertText(page, text);
  for (const character of text) {
    await insertText(page, character);
    await page.pause(delay);
  }
}

export async function pressKey(page: PageCall, { key, modifiers }: BrowserActionParams) {
  if (typeof key !== 'string') throw new Error('There is no key to press');
  const stroke = toKeyStroke(key, readModifiers(modifiers));
  await page.send('Input.dispatchKeyEvent', { type: stroke.text ? 'keyDown' : 'rawKeyDown', ...stroke });
  const { text: _text, commands: _commands, ...released } = stroke;
  await page.send('Input.dispatchKeyEvent', { type: 'keyUp', ...released });
}
