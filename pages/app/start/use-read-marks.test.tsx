import { act, renderHook } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { markChatAsUnread } from '#pages/chat/history/read-marks.ts';
import { followCover } from '#pages/core/covered-page.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { idleReducers } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { useReadMarks } from './use-read-marks.ts';

test('a task that ends under another tab is news until the user comes back to it', () => {
  const shell = new ScriptedShell();
  const store = openPage(shell.globals(), { ...idleReducers, history: historyReducer });
  appStore.dispatch(historyActions.setCurrentChatId(7));
  followCover();
  renderHook(useReadMarks, { wrapper: ({ children }) => <Provider store={store}>{children}</Provider> });
  const end = () => act(() => appStore.dispatch(markChatAsUnread(7)));
  const isRead = () => appStore.getState().history.readChatIds[7];

  act(() => shell.send(tabBridge.onTabActivated, { tabId: 'this' }));
  end();
  expect(isRead()).toBe(true);
  shell.send(tabBridge.onCoveredChanged, true);
  end();
  expect(isRead()).toBe(false);
  act(() => shell.send(tabBridge.onTabActivated, { tabId: 'this' }));
  expect(isRead()).toBe(true);
  shell.send(tabBridge.onCoveredChanged, false);
});
