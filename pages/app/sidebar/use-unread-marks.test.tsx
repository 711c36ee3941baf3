import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ChatStatus } from '#contract/records/chat.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { idleReducers } from '#testing/node-page.ts';
import { openPage } from '#testing/open-page.ts';
import { useUnreadMarks } from './use-unread-marks.ts';

test('a task of another window that ends before it is listed here is news; the open one is not', () => {
  openPage({}, { ...idleReducers, history: historyReducer });
  const [open, other] = [71, 72];
  appStore.dispatch(historyActions.setCurrentChatId(open));
  renderHook(useUnreadMarks);
  for (const status of [ChatStatus.Generating, ChatStatus.Finished]) {
    for (const chat_id of [open, other]) appStore.dispatch(historyActions.updateChatStatus({ chat_id, status }));
  }
  const { readChatIds: marks } = appStore.getState().history;
  expect([marks[open], marks[other]]).toEqual([undefined, false]);
});
