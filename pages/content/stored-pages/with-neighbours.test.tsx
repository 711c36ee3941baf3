import { afterEach, expect, test, vi } from 'vitest';
import { withNeighbours } from './with-neighbours.ts';

const WORKSPACE = 'https://files.example/trelvo/api/v1/storage/object/chat/7/';
const files: Readonly<Record<string, Response>> = {
  [`${WORKSPACE}site/look.css`]: new Response('h1 { background: url(../sea.svg) }', {
    headers: { 'content-type': 'text/css' },
  }),
  [`${WORKSPACE}sea.svg`]: new Response('<svg/>', { headers: { 'content-type': 'image/svg+xml' } }),
  [`${WORKSPACE}loop.css`]: new Response('@import url(loop.css);', { headers: { 'content-type': 'text/css' } }),
};

afterEach(() => vi.unstubAllGlobals());

test('a page gets the files beside it, but none of another task and none of the web', async () => {
  vi.stubGlobal('desktopPlatform', {});
  const fetched: string[] = [];
  vi.stubGlobal('fetch', async (address: string) => {
    fetched.push(address);
    return files[address] ?? new Response('', { status: 404 });
  });
  const outside = ['../../8/secret.js', '..%2f..%2f8/secret.js', '/secret.js', 'https://web.example/a.js'];
  const scripts = outside.map((path) => `<script src="${path}"></script>`).join('');
  const text = `<link rel="stylesheet" href="look.css">${scripts}<img src="gone.png"><h1>Sea</h1>`;
  const page = await withNeighbours(text, `${WORKSPACE}site/index.html?token=secret`);

  expect(fetched.toSorted()).toEqual([`${WORKSPACE}sea.svg`, `${WORKSPACE}site/gone.png`, `${WORKSPACE}site/look.css`]);
  const styles = atob(/data:text\/css;base64,([^"]+)/.exec(page)?.[1] ?? '');
  expect(styles).toBe(`h1 { background: url("data:image/svg+xml;base64,${btoa('<svg/>')}") }`);
  for (const path of outside) expect(page).toContain(`src="${path}"`);
  expect(page).not.toContain('token');
});

test('styles that import themselves come once', async () => {
  vi.stubGlobal('desktopPlatform', {});
  vi.stubGlobal('fetch', async (address: string) => files[address]?.clone());
  const page = await withNeighbours('<link rel="stylesheet" href="loop.css">', `${WORKSPACE}index.html`);
  expect(page).toContain(`data:text/css;base64,${btoa('@import url(loop.css);')}`);
});
