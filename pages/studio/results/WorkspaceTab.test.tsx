import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import WorkspaceTab from './WorkspaceTab.tsx';

const answerWith = (data: unknown) => ({ success: true, ok: true, status: 200, statusText: '', headers: {}, data });

test('of the files that somebody clicks one after another, the last one shows, however late the others come', async () => {
  const files = ['plan.txt', 'beds.txt'];
  const arrive: (() => void)[] = [];
  const shell = new ScriptedShell().answer(proxyBridge, {
    proxyFetch: (_caller, { url }) => {
      const list = { base_resp: { status_code: 0 }, files: files.map((file_path) => ({ file_path })) };
      if (url.includes('list_workspace_files')) return answerWith(list) as never;
      return new Promise((resolve) => arrive.push(() => resolve(answerWith('eA==') as never)));
    },
  });
  const store = openPage(shell.globals(), pageReducers);
  store.dispatch(historyActions.setCurrentChat({ chat_id: 5, chat_status: ChatStatus.Generating } as never));
  render(
    <Provider store={store}>
      <WorkspaceTab isVisible />
    </Provider>,
  );
  for (const name of files) (await screen.findByRole('button', { name })).click();
  await expect.poll(() => arrive.length).toBe(2);
  const [first, last] = arrive;
  const shown = () => store.getState().studio.previewFile?.file_name;
  act(() => last?.());
  await expect.poll(shown).toBe('beds.txt');
  act(() => first?.());
  await expect.poll(() => screen.queryAllByRole('button', { name: 'Downloading...' })).toEqual([]);
  expect(shown()).toBe('beds.txt');
});

test.each([
  ['is empty', ChatStatus.Error, { base_resp: { status_code: 0 }, files: [] }, 'plan.pdf'],
  ['is gone', ChatStatus.Error, { base_resp: { status_code: 7 } }, 'plan.pdf'],
  ["can't be asked while the agent works in it", ChatStatus.Generating, { base_resp: { status_code: 7 } }, 'Try again'],
])('where the workspace %s, the panel shows the way to what there is', async (_state, status, list, button) => {
  const shell = new ScriptedShell().answer(proxyBridge, { proxyFetch: () => answerWith(list) as never });
  const store = openPage(shell.globals(), pageReducers);
  store.dispatch(historyActions.setCurrentChat({ chat_id: 5 } as never));
  store.dispatch(historyActions.updateChatStatus({ chat_id: 5, status }));
  const attachments = [{ file: { file_name: 'plan.pdf', file_url: '/files/plan.pdf' } }];
  const chat_message = { msg_id: 1, msg_type: MessageType.File, msg_content: '', attachments } as never;
  store.dispatch(historyActions.addChatMessageHistory({ chat_id: 5, chat_message }));
  render(
    <Provider store={store}>
      <WorkspaceTab isVisible />
    </Provider>,
  );
  await screen.findByRole('button', { name: button });
});
