import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { type FinalDisplay, FinalDisplayType } from '#pages/chat/results/final-display.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { openPage } from '#testing/open-page.ts';
import { TaskFilesGallery } from './TaskFilesGallery.tsx';

vi.mock('./TaskOutputPreview.tsx', () => ({ TaskOutputPreview: () => null }));

test('whoever has turned to another result stays there when the messages are read anew', async () => {
  const store = openPage({ desktopPlatform: {} }, pageReducers);
  const shown = () => store.getState().history.finalDisplay?.text;
  const message = { msg_id: 1, msg_type: MessageType.Remix, msg_content: '{"WebsiteUrl":"https://first.example"}' };
  const gallery = (data: object) => (
    <Provider store={store}>
      <TaskFilesGallery data={data as ChatMessage} isDefaultTab />
    </Provider>
  );
  const { rerender } = render(gallery(message));
  await expect.poll(shown).toBe('https://first.example');

  const other: FinalDisplay = { url: '', fileName: '', type: FinalDisplayType.DeployUrl, list: [], text: 'the other' };
  act(() => void store.dispatch(historyActions.setFinalDisplay(other)));
  rerender(gallery({ ...message }));
  await act(() => new Promise((settled) => setTimeout(settled)));
  expect(shown()).toBe('the other');

  rerender(gallery({ ...message, msg_id: 2 }));
  await expect.poll(shown).toBe('https://first.example');
});

test('a task that has brought nothing but the archive of its workspace gives that away', () => {
  const store = openPage({ desktopPlatform: {} }, pageReducers);
  const attachments = [{ file: { file_name: 'agent_workspace.zip', file_url: 'https://files.example/all' } }];
  render(
    <Provider store={store}>
      <TaskFilesGallery data={{ msg_id: 1, attachments } as unknown as ChatMessage} isDefaultTab={false} />
    </Provider>,
  );
  expect(screen.getByRole('button', { name: 'Download' })).toBeVisible();
});
