import { afterEach, expect, test, vi } from 'vitest';
import { t } from '#pages/base/translate.ts';
import { toast } from '../toast.ts';
import { downloadByUrl } from './download.ts';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test('a stored file is saved under its name, and its address, which carries the token, is opened nowhere', async () => {
  const opened: string[][] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    opened.push([this.download, new URL(this.href).protocol]);
  });
  const notice = vi.spyOn(toast, 'error');
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('fetch', (address: string) =>
    Promise.resolve(new Response('content', { status: address.includes('gone') ? 404 : 200 })),
  );

  for (const name of ['my%20setup.exe', '50%.txt', 'gone.pdf']) {
    await downloadByUrl(`https://files.example/7/${name}?token=secret`);
  }
  await downloadByUrl('', 'outside.txt');
  expect(opened).toEqual([
    ['my setup.exe', 'blob:'],
    ['50%.txt', 'blob:'],
  ]);
  expect(notice.mock.calls).toEqual(Array(2).fill([t('download_failed_check_network')]));
});
