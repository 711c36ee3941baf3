import { expect, onTestFinished, test } from 'vitest';
import { browserBridge } from '#contract/bridge/browser.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { historyActions } from '../history/history-slice.ts';
import { openPage } from './open-page.ts';

test('a double click beside a running task opens one tab', async () => {
  const { service, shell } = await openSessionPage();
  onTestFinished(() => service.close());
  shell.answer(tabBridge, { createTab: () => ({ success: true, tabId: 'new' }) });
  const chat = { chat_id: 7, chat_status: ChatStatus.Generating };
  appStore.dispatch(historyActions.addChatHistoryDetail({ chat, messages: [] }));
  appStore.dispatch(historyActions.setCurrentChat({ ...chat, messages: [] }));

  const countTabs = () => shell.calls.filter(({ channel }) => channel === 'tab:create').length;
  await Promise.all([openPage('/', () => {}), openPage('/', () => {})]);
  expect(countTabs()).toBe(1);
  await openPage('/', () => {});
  expect(countTabs()).toBe(2);
});

test("a tab keeps its task while the user works in the agent's browser, which would go with it", async () => {
  const { service, shell } = await openSessionPage();
  onTestFinished(() => service.close());
  const page = { isCreated: true, isLoading: false, url: '', title: '', canGoBack: false, canGoForward: false };
  let isFilledIn = false;
  shell
    .answer(tabBridge, { createTab: () => ({ success: true, tabId: 'new' }) })
    .answer(browserBridge, { getState: () => ({ ...page, isFilledIn }) });
  appStore.dispatch(historyActions.setCurrentChat({ chat_id: 7, chat_status: ChatStatus.WaitInput, messages: [] }));
  appStore.dispatch({ type: 'browser/setBrowserViewReady', payload: true });
  const isLeft = () => openPage('/', () => {});

  expect(await isLeft()).toBe(true);
  isFilledIn = true;
  expect(await isLeft()).toBe(false);
  isFilledIn = false;
  appStore.dispatch(historyActions.setTakenOverChatId(7));
  expect(await isLeft()).toBe(false);
});
