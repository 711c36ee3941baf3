import { render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { toast } from '#pages/core/toast.ts';
import { StoredPage } from './StoredPage.tsx';

const WORKSPACE = 'https://files.example/trelvo/api/v1/storage/object/chat/7/';
const tell = (what: string) => `<script>parent.postMessage('${what}', '*')</script>`;
const link = (path: string) => `<a href="${path}">Go</a><script>onload = () => document.links[0].click()</script>`;
const files: Readonly<Record<string, string>> = {
  [`${WORKSPACE}site/two.html`]: `${tell('two')}${link('../three.html')}`,
  [`${WORKSPACE}three.html`]: `${tell('three')}${link('gone.html')}`,
};

afterEach(() => vi.unstubAllGlobals());

test('links between pages of a workspace lead on, from each to the next; what is missing is told', async () => {
  const fetched: string[] = [];
  vi.stubGlobal('desktopPlatform', { isDev: true });
  vi.stubGlobal('fetch', async (address: string) => {
    fetched.push(address);
    return new Response(files[address] ?? '', { status: files[address] ? 200 : 404 });
  });
  const showError = vi.spyOn(toast, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const heard: unknown[] = [];
  const hear = ({ data }: MessageEvent) => void heard.push(data);
  addEventListener('message', hear);
  render(<StoredPage title="One" text={link('two.html')} address={`${WORKSPACE}site/one.html?token=secret`} />);

  await expect.poll(() => showError.mock.calls).toHaveLength(1);
  expect(heard.filter((data) => typeof data === 'string')).toEqual(['two', 'three']);
  expect(fetched).toEqual([`${WORKSPACE}site/two.html`, `${WORKSPACE}three.html`, `${WORKSPACE}gone.html`]);
  removeEventListener('message', hear);
});
