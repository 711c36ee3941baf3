import { act, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { ChatType } from '#contract/records/chat.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { setCurrentChat } from '#pages/core/store/shared-actions.ts';
import { idleReducers } from '#testing/node-page.ts';
import { LiveViewPlace } from './LiveViewPlace.tsx';

test('the frame goes to the place where the browser is seen, and leaves with its chat', () => {
  vi.stubGlobal('desktopPlatform', { serviceOrigin: location.origin });
  const store = keepStore(buildStore({ ...idleReducers, history: historyReducer }));
  const open = (chat_id: number, agent_pod_ip: string) =>
    act(() => void store.dispatch(setCurrentChat({ chat_id, chat_type: ChatType.Agent, agent_pod_ip, messages: [] })));
  const frames = () => [...document.querySelectorAll('iframe')];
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
      ['token', ''],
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
