import { expect, test, vi } from 'vitest';
import { fetchDeployUrl } from './deploy-url.ts';
import { fetchPageTitle } from './page-title.ts';

/** Answers one byte at a time, as slow networks do. */
function inSingleBytes(text: string): Response {
  const bytes = [...new TextEncoder().encode(text)];
  const pull = (stream: ReadableStreamDefaultController<Uint8Array>) => {
    const byte = bytes.shift();
    if (byte === undefined) stream.close();
    else stream.enqueue(new Uint8Array([byte]));
  };
  return new Response(new ReadableStream({ pull }));
}

test('a title keeps its characters, and everybody who asks shares one request', async () => {
  const request = vi.fn(() =>
    Promise.resolve(inSingleBytes('<title lang="zh">研究 &amp;\n发现&hellip;</title><body>')),
  );
  vi.stubGlobal('fetch', request);
  const titles = await Promise.all(['https://a.example', 'https://a.example'].map(fetchPageTitle));
  expect([...titles, await fetchPageTitle('https://a.example')]).toEqual(Array(3).fill('研究 & 发现…'));
  expect(request).toHaveBeenCalledTimes(1);
});

test('a failure is answered with the address and not remembered', async () => {
  const address = 'https://files.example/deploy_url.txt';
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('gone', { status: 502 })));
  expect(await fetchDeployUrl(address)).toBe(address);
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('Your site: https://site.example/x is ready')));
  expect(await fetchDeployUrl(address)).toBe('https://site.example/x');
});
