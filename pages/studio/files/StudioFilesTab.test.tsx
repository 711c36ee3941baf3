import { act, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { fileBridge } from '#contract/bridge/file.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { MessageType } from '#contract/records/message.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import StudioFilesTab from './StudioFilesTab.tsx';

test('what the user does with the files of a task goes on while the agent brings more of them', async () => {
  const stored = { base_resp: { status_code: 0 }, files: [{ path: 'plan.pdf', type: 0 }] };
  const answer = { success: true, ok: true, status: 200, statusText: '', headers: {}, data: stored };
  const shell = new ScriptedShell().answer(proxyBridge, { proxyFetch: () => answer as never }).answer(fileBridge, {
    // Nothing came into the folder.
    resolvePaths: (_caller, { paths }) => ({ success: true, duration: 0, paths, exists: paths.map((_, at) => !at) }),
  });
  const store = openPage(shell.globals(), pageReducers);
  const chat = { chat_id: 5, workspace_dir: '/garden' };
  const bring = (file_name: string) => {
    const attachments = [{ file: { file_name, file_url: `/files/${file_name}` } }];
    const message = { msg_id: file_name, msg_type: MessageType.File, msg_content: '', attachments };
    store.dispatch(historyActions.addChatMessageHistory({ chat_id: 5, chat_message: message as never }));
  };
  store.dispatch(historyActions.setCurrentChat(chat as never));
  bring('plan.pdf');
  render(
    <Provider store={store}>
      <StudioFilesTab isVisible />
    </Provider>,
  );
  await screen.findByRole('treeitem', { name: /plan/ });
  const search = screen.getByRole('textbox');
  fireEvent.change(search, { target: { value: 'pl' } });

  const countLists = () => shell.calls.filter(({ args }) => JSON.stringify(args).includes('list_files')).length;
  const before = countLists();
  act(() => bring('beds.pdf'));
  expect(search.isConnected).toBe(true);
  // One tells where the files are, the other reads them anew.
  await expect.poll(countLists).toBe(before + 2);
  expect(search.isConnected).toBe(true);
});
