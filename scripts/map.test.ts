import { existsSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { expect, test } from 'vitest';

const ROOT = path.resolve(import.meta.dirname, '..');
const read = (name: string) => readFileSync(path.join(ROOT, name), 'utf8');
const exists = (place: string) => existsSync(path.join(ROOT, place));

test('the map names only rooms that exist', () => {
  const [beforeMap = '', map = '', afterMap = ''] = read('ARCHITECTURE.md').split('```');
  const madeHere = new Set(read('.gitignore').split('\n'));
  const missing: string[] = [];

  // A room lies beside the map, in `pages/`, or in the one of these that was named last.
  let outer = '';
  for (const [room] of map.matchAll(/(?<=^|[\s(])[\w.-]+(\/[\w.-]+)*\/(?=$|[\s),:])/gm)) {
    const top = [`pages/${room}`, room].find(exists);
    if (top) outer = top;
    else if (!exists(outer + room) && !madeHere.has(room.slice(0, -1))) missing.push(room);
  }

  // `pages/base/texts/en/` and `zh/`: the second lies beside the first.
  let last = '';
  for (const [, name = ''] of (beforeMap + afterMap).matchAll(/`#?([\w.-]+\/[\w./-]*)`/g)) {
    const place = [name, `pages/${name}`, path.join(last, '..', name), path.join(last, '../..', name)].find(exists);
    if (place) last = place;
    else missing.push(name);
  }
  expect(missing).toEqual([]);
});
