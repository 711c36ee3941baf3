import { expect, test } from 'vitest';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { entryKey, readEntry } from './draft-entries.ts';
import { changeText, draftText, START_SCREEN, subscribeDrafts } from './drafts.ts';

test('what another tab has taken over is gone here, but for the letters that were typed since', () => {
  const page = openNodePage(new ScriptedShell().globals());
  keepStore(buildStore(idleReducers, { user: { realUserID: '2' } }));
  subscribeDrafts(() => {});
  const key = entryKey(START_SCREEN);
  for (const since of ['', ' to Husum']) {
    changeText(START_SCREEN, 'Plan a trip');
    const oldValue = localStorage.getItem(key);
    localStorage.removeItem(key);
    if (since) changeText(START_SCREEN, (text) => text + since);
    page.dispatchEvent(Object.assign(new Event('storage'), { key, oldValue, newValue: null }));
    expect([draftText(START_SCREEN), readEntry(START_SCREEN)?.text ?? '']).toEqual([since, since]);
  }
});
