import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ChatType } from '#contract/records/chat.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { getToken } from '#pages/core/sign-in/token-storage.ts';
import { type AppStore } from '#pages/core/store/app-store.ts';
import { setCurrentChat } from '#pages/core/store/shared-actions.ts';
import { idleReducers } from '#testing/node-page.ts';
import { openPage } from '#testing/open-page.ts';
import { LiveViewPlace } from './LiveViewPlace.tsx';

let store: AppStore;
const open = (chat_id: number, agent_pod_ip: string) =>
  act(() => void store.dispatch(setCurrentChat({ chat_id, chat_type: ChatType.Agent, agent_pod_ip, messages: [] })));
const frames = () => [...document.querySelectorAll('iframe')];

beforeEach(() => {
  store = openPage({}, { ...idleReducers, history: historyReducer });
});

test('the frame goes to the place where the browser is seen, and leaves with its chat', () => {
  vi.stubGlobal('desktopPlatform', { serviceOrigin: location.origin });
  const addresses = () => frames().map(({ src }) => new URL(src).searchParams);

  open(7, 'fd00::7&token=another&chat_id=8');
  const { container } = render(
    <Provider store={store}>
      <LiveViewPlace />
      <LiveViewPlace isTakenOver />
    </Provider>,
  );
  const [first] = frames();
  const holder = () => [...container.children].findIndex((place) => place.contains(first ?? null));
  expect(addresses().map((address) => [...address])).toEqual([
    [
      ['host', 'fd00::7&token=another&chat_id=8'],
      ['token', getToken()],
      ['chat_id', '7'],
    ],
  ]);
  expect([holder(), first?.closest('[inert]') !== null]).toEqual([0, true]);
  act(() => void store.dispatch(historyActions.setTakenOverChatId(7)));
  expect([holder(), first?.closest('[inert]') !== null]).toEqual([1, false]);

  open(9, 'fd00::9');
  expect(addresses().map((address) => address.get('chat_id'))).toEqual(['9']);
  act(() => void store.dispatch(historyActions.setCurrentChatId(null)));
  expect(frames()).toEqual([]);
});

test('a viewer that cannot be reached says so, and is tried again', async () => {
  vi.stubGlobal('desktopPlatform', { serviceOrigin: 'https://nowhere.invalid' });
  open(7, 'fd00::7');
  render(
    <Provider store={store}>
      <LiveViewPlace />
    </Provider>,
  );
  const again = await screen.findByRole('button', { name: 'Try again' });
  expect(frames()).toEqual([]);
  vi.stubGlobal('desktopPlatform', { serviceOrigin: location.origin });
  await userEvent.click(again);
  await expect.poll(frames).toHaveLength(1);
});
