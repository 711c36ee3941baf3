import { expect, test } from 'vitest';
import { addedTo, extendText } from './growing-text.ts';

test('a reader that looks now and then gets each part once, whoever else writes', () => {
  for (const every of [1, 5, 100]) {
    const texts = ['', ''];
    const read = ['', ''];
    const parts: string[][] = [[], []];
    for (let count = 1; count <= 300; count += 1) {
      for (const writer of [0, 1]) {
        const text = extendText(texts[writer] ?? '', `${writer === 0 ? 'a' : 'b'}${count} `);
        texts[writer] = text;
        if (count % every !== 0) continue;
        parts[writer]?.push(addedTo(read[writer] ?? '', text) ?? 'anew');
        read[writer] = text;
      }
    }
    expect(parts.map((all) => all.join(''))).toEqual(texts);
    expect(parts[0]).toHaveLength(300 / every);
  }
});

test.each([
  ['the same', 'the same', ''],
  ['not known', 'not known to have grown', ' to have grown'],
  ['written anew', 'written again', undefined],
  ['taken back', 'taken', undefined],
  [extendText('one', ' two'), extendText('one', ' three'), undefined],
])('%s, then %s', (known, text, added) => expect(addedTo(known, text)).toBe(added));
