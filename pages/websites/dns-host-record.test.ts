import { expect, test } from 'vitest';
import { dnsHostRecord } from './dns-host-record.ts';

test.each([
  ['example.com', '@'],
  ['blog.example.com', 'blog'],
  ['a.b.example.com', 'a.b'],
  ['example.co.uk', '@'],
  ['www.example.com.cn', 'www'],
  ['localhost', '@'],
  ['', '@'],
])('%s has the host "%s"', (domain, host) => expect(dnsHostRecord(domain)).toBe(host));
