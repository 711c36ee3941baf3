import { expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { answerOf, PageDatabase } from './page-database.ts';

interface Session {
  readonly send: (method: string, params: object) => Promise<unknown>;
}

test('a database that the browser has closed, as after a failure of the disk, takes the next entry', async () => {
  const database = new PageDatabase('test', 1, ['notes']);
  const keep = (text: string) => database.write((store) => store('notes').put(text, 'note'));
  await keep('first');
  const { db } = await database.begin('readonly');
  const isClosed = new Promise((closed) => db.addEventListener('close', closed));
  const everything = { origin: location.origin, storageTypes: 'indexeddb' };
  await (cdp() as Session).send('Storage.clearDataForOrigin', everything);
  await isClosed;
  // The browser may close the next connection, too, as long as it clears up.
  await vi.waitFor(() => keep('second'));
  expect(await answerOf((await database.begin('readonly')).objectStore('notes').get('note'))).toBe('second');
});
