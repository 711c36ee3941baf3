import { expect, test } from 'vitest';
import { findDeepLink, parseDeepLink, redactLink } from './parse-deep-link.ts';

const cases: [link: string, action: string, params: Record<string, string>][] = [
  ['orbisk://', 'open', {}],
  ['orbisk:open', 'open', {}],
  ['orbisk://chat/?id=7', 'chat', { id: '7' }],
  ['orbisk:///chat?id=7', 'chat', { id: '7' }],
  ['orbisk://chat?id=1&id=2', 'chat', { id: '2' }],
  ['orbisk://chat?next=orbisk:x&text=a%20b+c', 'chat', { next: 'orbisk:x', text: 'a b c' }],
  ['orbisk://chat?a=1?b=2', 'chat', { a: '1' }],
  ['orbisk://chat?bad=%E0%A4', 'chat', { bad: '\uFFFD' }],
];
for (const [link, action, params] of cases) {
  test(link, () => expect(parseDeepLink('orbisk', link)).toEqual({ action, params, rawUrl: link }));
}

test('a link of another build is not ours', () => {
  expect(parseDeepLink('orbisk', 'orbisk-test://open')).toBeUndefined();
  expect(findDeepLink('orbisk', ['/usr/bin/app', '--flag', 'orbisk-test://a', 'orbisk://b'])).toBe('orbisk://b');
});

test('no token of a link is shown', () => {
  const shown = redactLink('orbisk://auth-callback?accessToken=secret1&idToken=secret2#secret=secret3');
  expect(shown).toBe('orbisk://auth-callback?accessToken=***&idToken=***#secret=***');
});
