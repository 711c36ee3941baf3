import { act, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog } from '#pages/core/store/dialogs.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { idleReducers } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { AccessRequestCard } from './AccessRequestCard.tsx';

const CHAT = 7;
const request: ChatMessage = {
  msg_id: 70,
  msg_type: MessageType.Agent,
  msg_content: '',
  timestamp: 70,
  tool_call: {
    tool_call_id: 'a',
    tool_call_name: 'get_secrets',
    tool_type: ToolType.GetSecrets,
    tool_call_args: '{"secret_keys":["KEY"]}',
    tool_call_status: ToolCallStatus.Start,
  },
};
const isAsked = () => appStore.getState().dialogs.secrets !== undefined;
const setStatus = (status: ChatStatus): void =>
  act(() => void appStore.dispatch(historyActions.updateChatStatus({ chat_id: CHAT, status })));
const wait = (time: number): void => act(() => void vi.advanceTimersByTime(time));

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  openPage(new ScriptedShell().globals(), { ...idleReducers, history: historyReducer });
  appStore.dispatch(historyActions.setCurrentChat({ chat_id: CHAT, messages: [request] }));
});

afterEach(() => void vi.useRealTimers());

test('the question for secrets leaves those who write at their text, and comes by itself only once', () => {
  setStatus(ChatStatus.WaitInput);
  render(
    <Provider store={appStore}>
      <MemoryRouter>
        <AccessRequestCard chatId={CHAT} language="en" />
        <input />
      </MemoryRouter>
    </Provider>,
  );
  for (const key of 'hello') {
    wait(600);
    fireEvent.keyDown(screen.getByRole('textbox'), { key });
  }
  expect(isAsked()).toBe(false);
  wait(2250);
  expect(isAsked()).toBe(true);

  closeDialog('secrets');
  setStatus(ChatStatus.Generating);
  expect(screen.queryByRole('button', { name: 'Set Secret' })).toBeNull();
  setStatus(ChatStatus.WaitInput);
  wait(5000);
  expect(isAsked()).toBe(false);
  fireEvent.click(screen.getByRole('button', { name: 'Set Secret' }));
  wait(500);
  expect(isAsked()).toBe(true);
});
