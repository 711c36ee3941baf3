import { act, renderHook } from '@testing-library/react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import type { ChatSceneTab } from '#contract/records/agent-config.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { changeText, draftText, START_SCREEN } from '#pages/chat/drafts/drafts.ts';
import { idleReducers } from '#testing/node-page.ts';
import { openPage } from '#testing/open-page.ts';
import { useScenePrompt } from './use-scene-prompt.ts';

test("a scenario's prompt stands on the start screen, and gives way to what the user had written", async () => {
  const store = openPage({}, idleReducers, { user: { realUserID: '2' } });
  const choose = (prompt?: string) =>
    store.dispatch(globalActions.setSelectedChatScene(prompt ? { tab: {} as ChatSceneTab, prompt } : undefined));
  const open = () =>
    renderHook(useScenePrompt, { wrapper: ({ children }) => <Provider store={store}>{children}</Provider> });
  const text = () => draftText(START_SCREEN);

  changeText(START_SCREEN, 'Half a thought');
  const page = open();
  choose('Draw a map');
  await expect.poll(text).toBe('Draw a map');
  choose('Write a song');
  await expect.poll(text).toBe('Write a song');
  choose();
  await expect.poll(text).toBe('Half a thought');

  choose('Draw a map');
  await expect.poll(text).toBe('Draw a map');
  changeText(START_SCREEN, 'Draw a map of the harbour');
  page.unmount();
  open();
  act(() => void choose());
  expect(text()).toBe('Draw a map of the harbour');
});
