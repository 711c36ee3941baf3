import { render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import type { PickedElement } from '#contract/frames/picked-element.ts';
import { draftFiles, draftText } from '#pages/chat/drafts/drafts.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { uploadActions } from '#pages/core/store/slices/upload-slice.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';
import { idleReducers } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { ElementInstruction } from './ElementInstruction.tsx';

const element = { tagName: 'h1', attributes: { class: 'big' }, rect: { left: 0, top: 0 }, timestamp: 1 };
let sent: object | undefined;

beforeEach(() => {
  sent = undefined;
  const done = { success: true } as const;
  const shell = new ScriptedShell()
    .answer(storageBridge, { setTokens: () => done, setUser: () => done })
    .answer(proxyBridge, {
      proxyFetch: (_caller, { url, body }) => {
        if (url.includes('send_msg')) sent = JSON.parse(String(body)) as object;
        const data = { base_resp: { status_code: 1, status_msg: 'No' } };
        return { success: true, ok: true, status: 200, statusText: '', headers: {}, data } as never;
      },
    });
  openPage(shell.globals(), { ...idleReducers, history: historyReducer });
  setToken('token');
  appStore.dispatch(userActions.login({ userID: '1', realUserID: '2' }));
  appStore.dispatch(historyActions.setCurrentChatId(5));
  appStore.dispatch(editModeActions.setWebEditModeOpen(true));
  appStore.dispatch(editModeActions.setClickedNode(element as unknown as PickedElement));
});

test("an instruction takes its element along, none of the composer's files, and comes back when it is refused", async () => {
  const file = { uuid: 'a', draft: '5', fileName: 'tides.txt', ossPath: 'tides.txt' };
  appStore.dispatch(uploadActions.addFile(file as never));
  render(
    <Provider store={appStore}>
      <MemoryRouter>
        <ElementInstruction element={element as unknown as PickedElement} address="https://harbour.example" />
      </MemoryRouter>
    </Provider>,
  );
  expect(document.activeElement).toBe(screen.getByRole('textbox'));
  await userEvent.keyboard('Make it blue{Enter}');
  await expect.poll(() => draftText('5')).toBe('Make it blue');
  expect(sent).toMatchObject({ text: 'Make it blue', attachments: [], chat_id: 5 });
  expect(sent).toHaveProperty('website_selection', '{"class":"big","tag_name":"h1"}');
  expect(draftFiles('5')).toHaveLength(1);
  const { webEditModeOpen, clickedNode } = appStore.getState().editMode;
  expect([webEditModeOpen, clickedNode?.tagName]).toEqual([false, 'h1']);
});
