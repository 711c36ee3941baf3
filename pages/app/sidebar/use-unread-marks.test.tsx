import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ChatStatus } from '#contract/records/chat.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { appStore, keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { idleReducers } from '#testing/node-page.ts';
import { useUnreadMarks } from './use-unread-marks.ts';

test('a task of another window that ends before it is listed here is news; the open one is not', () => {
  keepStore(buildStore({ ...idleReducers, history: historyReducer }));
  appStore.dispatch(historyActions.setCurrentChatId(7));
  renderHook(useUnreadMarks);
  for (const status of [ChatStatus.Generating, ChatStatus.Finished]) {
    for (const chat_id of [7, 8]) appStore.dispatch(historyActions.updateChatStatus({ chat_id, status }));
  }
  expect(appStore.getState().history.readChatIds).toEqual({ 8: false });
});
