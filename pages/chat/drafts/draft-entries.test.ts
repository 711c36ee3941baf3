import { expect, test } from 'vitest';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { entryKey } from './draft-entries.ts';
import { draftText, openDraft } from './drafts.ts';

test.each([
  ['{"text":"Tides"}', 'Tides'],
  ['{"text":["Tides"],"files":1}', ''],
  ['5', ''],
])('a draft that another version has stored as %s opens', (stored, text) => {
  openNodePage(new ScriptedShell().globals());
  keepStore(buildStore(idleReducers, { user: { realUserID: stored } }));
  localStorage.setItem(entryKey('start'), stored);
  openDraft('start');
  expect(draftText('start')).toBe(text);
});
