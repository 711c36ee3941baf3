import { render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { miniChatBridge } from '#contract/bridge/mini-chat.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { notices } from '#testing/notices.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { MiniChatWindow } from './MiniChatWindow.tsx';

test('a chat that the main window could not take stays in the small one', async () => {
  const handOver = vi.fn((): Outcome => ({ success: false, error: 'Main window not found' }));
  const close = vi.fn((): Outcome => ({ success: true }));
  const shell = new ScriptedShell().answer(miniChatBridge, {
    miniChatResize: () => ({ success: true }),
    miniChatMaximize: handOver,
    miniChatClose: close,
  });
  const store = openPage(shell.globals(), pageReducers);
  store.dispatch(historyActions.setCurrentChatId(7));
  render(
    <MemoryRouter>
      <Provider store={store}>
        <MiniChatWindow showings={1} />
      </Provider>
    </MemoryRouter>,
  );
  const button = screen.getByRole('button', { name: 'Open in the main window' });
  await userEvent.click(button);
  await vi.waitFor(() => expect(notices.join()).toContain('Something unexpected went wrong'));
  expect(close).not.toHaveBeenCalled();

  handOver.mockReturnValue({ success: true });
  await userEvent.click(button);
  await vi.waitFor(() => expect(close).toHaveBeenCalled());
});
