import { expect, test } from 'vitest';
import { urlUtils } from './url-utils.ts';

const { appendQuery, buildQuery, getOriginFromUrl, getUrlPathName, isUrl, memorize, parseQuery, parseUrlQuery } =
  urlUtils;

test('a query keeps the first place and the last value of a name, and skips what does not decode', () => {
  const query = parseQuery('?a=1&b=&&c&a=x=y&bad=%E0%A4%A&d=1+2');
  expect(Object.entries(query)).toEqual([
    ['a', 'x=y'],
    ['b', ''],
    ['c', ''],
    ['d', '1+2'],
  ]);
  query.a = 'changed';
  expect(parseQuery('?a=1&b=&&c&a=x=y&bad=%E0%A4%A&d=1+2').a).toBe('x=y');
});

const appended: [address: string | undefined, result: string][] = [
  ['https://host/a?x=1&y=2#part', 'https://host/a?x=9&y=2&z=%20#part'],
  ['/a#part?x=1', '/a?x=9&z=%20#part?x=1'],
  // A second question mark belongs to the value in which it stands.
  ['/a?next=/b?c&x=1', '/a?next=%2Fb%3Fc&x=9&z=%20'],
  [undefined, '?x=9&z=%20'],
];
for (const [address, result] of appended) {
  test(`parameters join ${address}`, () => expect(appendQuery({ x: 9, z: ' ', gone: null }, address)).toBe(result));
}

test('the query ends where the fragment begins', () => {
  expect(parseUrlQuery('/a?x=1#y?x=2')).toEqual({ x: '1' });
  expect(buildQuery({})).toBe('');
});

test('the cache drops its oldest entry, hit or not', () => {
  const calls: string[] = [];
  const remember = memorize((key: string) => calls.push(key), 2);
  for (const key of ['a', 'b', 'a', 'c', 'a']) remember(key);
  expect(calls).toEqual(['a', 'b', 'c', 'a']);
  expect(() => memorize(7 as never)).toThrow('Expect a function');
});

const addresses: [text: string, isAddress: boolean][] = [
  ['example.org', true],
  ['HTTPS://example.org/a', true],
  ['127.0.0.1:80', true],
  ['localhost', false],
  ['https://', false],
  ['', false],
];
for (const [text, isAddress] of addresses) test(`"${text}": ${isAddress}`, () => expect(isUrl(text)).toBe(isAddress));

test('host and path of an address', () => {
  expect(getOriginFromUrl('https://example.org:8080/a')).toBe('example.org');
  expect(getOriginFromUrl('no address')).toBe('no address');
  expect(getUrlPathName('https://example.org/a/b?c')).toBe('/a/b');
  expect(getUrlPathName('/a')).toBe('');
});
