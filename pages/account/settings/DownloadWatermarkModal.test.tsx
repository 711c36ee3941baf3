import { render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { storedFileUrl } from '#pages/chat/results/stored-file-url.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { openPage } from '#testing/open-page.ts';
import { notices } from '#testing/notices.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import DownloadWatermarkModal from './DownloadWatermarkModal.tsx';

const NOTHING = {};

function Dialog() {
  const request = useAppSelector(({ dialogs }) => dialogs.watermark);
  const close = () => closeDialog('watermark');
  return <DownloadWatermarkModal isOpen={Boolean(request)} request={request ?? NOTHING} close={close} />;
}

test('in the China edition the first download waits for the choice of a watermark, which then holds', async () => {
  localStorage.clear();
  let isMarked = false;
  let status_code = 1;
  const shell = new ScriptedShell().answer(proxyBridge, {
    proxyFetch: (_caller, { url, body }) => {
      const isChange = url.includes('update_water_mark_setting');
      if (isChange && status_code === 0) isMarked = (JSON.parse(String(body)) as typeof change).enable_water_mark;
      const base_resp = { status_code: isChange ? status_code : 0, status_msg: 'Not now' };
      const data = { base_resp, water_mark_enabled: isMarked };
      return { success: true, ok: true, status: 200, statusText: '', headers: {}, data } as never;
    },
  });
  const change = { enable_water_mark: false };
  openPage(shell.globals({ edition: 'china', serviceOrigin: 'https://service.example' }));
  const fetched = vi.fn<(address: string) => Promise<Response>>(() => Promise.resolve(new Response('high tide')));
  vi.stubGlobal('fetch', fetched);
  render(
    <ThemeRoot>
      <Provider store={appStore}>
        <Dialog />
      </Provider>
    </ThemeRoot>,
  );
  const download = () => downloadTaskFile(storedFileUrl(7, 'tides.png', { isAbsolute: true }), 'tides.png');

  const given = download();
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel' }));
  await given;
  expect(fetched).not.toHaveBeenCalled();

  const wanted = download();
  await userEvent.click(await screen.findByRole('radio', { name: 'With watermark' }));
  await userEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  await waitFor(() => expect(notices).toContain('Not now'));
  expect(fetched).not.toHaveBeenCalled();
  status_code = 0;
  await userEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  await wanted;
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  await download();
  expect(fetched.mock.calls.map(([address]) => new URL(address).searchParams.get('need_watermark'))).toEqual([
    'true',
    'true',
  ]);
});
