import { expect, test } from 'vitest';
import { DomainProvider } from '#contract/records/website-codes.ts';
import { isSameHost, validateDomain } from './website-domain.ts';

const { OrbiskSpace, Entri } = DomainProvider;
test.each([
  [OrbiskSpace, 'my-site', ''],
  [OrbiskSpace, '-site', 'Invalid subdomain format. Only letters'],
  [OrbiskSpace, 'x'.repeat(64), 'Subdomain must be 63'],
  [Entri, 'shop.example.com', ''],
  [Entri, 'example', 'Domain must include'],
  [Entri, 'a_b.com', 'Invalid domain format'],
  [Entri, 'a-.com', 'Invalid subdomain format. Only letters, numbers, and hyphens are allowed. Cannot'],
  [Entri, 'xn--abc.com', 'Invalid subdomain format'],
  [Entri, 'example.c', 'Invalid domain format'],
  [Entri, '10.0.0.10', 'Invalid domain format'],
])('in mode %d "%s" is answered "%s"', (domainMode, domain, error) => {
  const answer = validateDomain({ domain, domainMode });
  expect(answer.isValid).toBe(error === '');
  expect(answer.error.startsWith(error)).toBe(true);
});

test('an empty field is not valid, but no mistake yet', () => {
  expect(validateDomain({ domain: '', domainMode: Entri })).toEqual({ isValid: false, error: '' });
});

test.each([
  ['a.com', 'https://A.com:8080/x', true],
  ['a.com', 'b.a.com', false],
  ['not a host', 'https://not a host/', true],
])('%s and %s are the same host: %s', (a, b, isSame) => expect(isSameHost(a, b)).toBe(isSame));
