import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DomainConnectStatus, DomainProvider } from '#contract/records/website-codes.ts';
import { refreshWebsites } from '#pages/chat/results/refresh-websites.ts';
import { openPage } from '#testing/open-page.ts';
import { followDomain, forgetDomain, useDomains } from './domains-under-way.ts';

vi.mock('#pages/chat/results/refresh-websites.ts', () => ({ refreshWebsites: vi.fn(() => Promise.resolve()) }));

const { Connected, Connecting, Default } = DomainConnectStatus;
const { Entri } = DomainProvider;
const MINUTE = 60_000;
const place = { chatId: 1, websiteId: 2 };
const listed = [
  { domain: 'https://tide.example', type: Entri, status: Connected },
  { domain: 'https://old.example', type: Entri, status: Default },
];

beforeEach(() => {
  vi.useFakeTimers();
  vi.mocked(refreshWebsites).mockClear();
  openPage({});
});
afterEach(() => vi.useRealTimers());

test('a domain is asked about for five minutes, and so is the one after it', async () => {
  const { result } = renderHook(() => useDomains({ website_id: 2, connect_domains: listed }));
  const shown = () => result.current.map(({ domain, status }) => [domain, status]);
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));
  expect(shown()).toEqual([['https://tide.example', Connected]]);

  for (const domain of ['www.ferry.example', 'old.example']) {
    act(() => followDomain(place, domain, Entri));
    await pass(4 * MINUTE);
    expect(shown()).toHaveLength(2);
    await pass(2 * MINUTE);
    expect(shown()).toHaveLength(1);
    expect(vi.mocked(refreshWebsites).mock.calls.length).toBeGreaterThan(25);
    vi.mocked(refreshWebsites).mockClear();
    await pass(5 * MINUTE);
    expect(refreshWebsites).not.toHaveBeenCalled();
  }

  act(() => followDomain(place, 'www.ferry.example', Entri));
  expect(shown()).toContainEqual(['www.ferry.example', Connecting]);
  act(() => forgetDomain('https://www.ferry.example'));
  expect(shown()).toHaveLength(1);
});
