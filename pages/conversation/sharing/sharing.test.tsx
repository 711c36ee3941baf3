import { act, render, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { authBridge } from '#contract/bridge/auth.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { windowBridge } from '#contract/bridge/window.ts';
import { ChatStatus, ChatType, type ServiceChat } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { buildFlags } from '#pages/base/build-flags.ts';
import { userAgentInfo } from '#pages/base/user-agent-info.ts';
import { historyActions, historyReducer } from '#pages/chat/history/history-slice.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { idleReducers } from '#testing/node-page.ts';
import { openPage } from '#testing/open-page.ts';
import { notices } from '#testing/notices.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { ChatMessageList } from '../messages/ChatMessageList.tsx';
import { ChatTopBar } from '../top-bar/ChatTopBar.tsx';
import ShareLinkDialog from './ShareLinkDialog.tsx';

const CHAT = 7;
const SITE = 'http://127.0.0.1:3000';
const ACCEPTED = { base_resp: { status_code: 0 } };

/** What the service says, by the end of the path. */
let answers: Record<string, object>;
let copied: string[];
let shell: ScriptedShell;

beforeEach(async () => {
  await page.viewport(1300, 800);
  copied = [];
  answers = { 'chat/share_chat': { ...ACCEPTED, share_chat_id: 'a b' } };
  buildFlags.isWebBuild = true;
  vi.spyOn(navigator.clipboard, 'writeText').mockImplementation(async (text) => void copied.push(text));
  shell = new ScriptedShell()
    .answer(proxyBridge, {
      proxyFetch: (_caller, { url }) => {
        const data = Object.entries(answers).find(([path]) => new URL(url).pathname.endsWith(path))?.[1] ?? ACCEPTED;
        return { success: true, ok: true, status: 200, statusText: '', headers: {}, data } as never;
      },
    })
    .answer(storageBridge, {
      setTokens: () => ({ success: true }),
      clearTokens: () => ({ success: true }),
      clearUser: () => ({ success: true }),
    })
    .answer(authBridge, { navigateToLogin: () => ({ success: true }) })
    .answer(windowBridge, { openExternal: () => ({ success: true }) });
});
afterEach(() => {
  buildFlags.isWebBuild = false;
  Object.assign(userAgentInfo, { isSafari: false });
  vi.restoreAllMocks();
});

function signIn(isLogin = true): void {
  const reducers = { ...idleReducers, history: historyReducer };
  openPage(shell.globals(), reducers, { user: { isLogin, realUserID: '1' } });
  setToken(isLogin ? 'token' : '');
}

function openChat(fields: Partial<ServiceChat>, firstType: MessageType = MessageType.User): void {
  signIn();
  const chat = {
    chat_id: CHAT,
    parent_chat_id: CHAT,
    chat_title: 'Tides',
    chat_status: ChatStatus.Finished,
    ...fields,
  };
  const messages = [firstType, MessageType.Agent].map((msg_type, index) => ({
    msg_id: index + 1,
    timestamp: index + 1,
    msg_type,
    msg_content: index ? 'At noon.' : '{}',
  }));
  const family_chats = [{ chat_id: CHAT, chat_title: 'Tides', chat_status: ChatStatus.Finished, shown: true }];
  appStore.dispatch(historyActions.addChatHistoryDetail({ chat, messages, family_chats }));
  appStore.dispatch(historyActions.setCurrentChat({ ...chat, messages }));
}

const show = (content: ReactNode) =>
  render(
    <ThemeRoot>
      <Provider store={appStore}>
        <MemoryRouter>{content}</MemoryRouter>
      </Provider>
    </ThemeRoot>,
  );

async function choose(button: string, item: string) {
  await userEvent.click(await screen.findByRole('button', { name: button }));
  await userEvent.click(await screen.findByRole('menuitem', { name: item }));
}

test('a task is shared by its link, from the bar and from its tab', async () => {
  openChat({ chat_type: ChatType.Agent });
  show(<ChatTopBar pathname="/chat" />);
  await choose('Share', 'Copy Link');
  await waitFor(() => expect(copied).toEqual([`${SITE}/share/a%20b?chat_type=0`]));
  await choose('More actions', 'Copy Link');
  await waitFor(() => expect(copied).toHaveLength(2));

  // Refused, and accepted without the link.
  for (const status_code of [1, 0]) {
    toast.clear();
    notices.length = 0;
    answers = { 'chat/share_chat': { base_resp: { status_code } } };
    await choose('Share', 'Copy Link');
    await waitFor(() => expect(notices.join()).toContain('Share failed'));
  }
  expect(copied).toHaveLength(2);
});

test('where only the user can copy, the link waits for them', async () => {
  Object.assign(userAgentInfo, { isSafari: true });
  openChat({ chat_type: ChatType.Agent });
  show(<ChatTopBar pathname="/chat" />);
  await choose('Share', 'Copy Link');
  const link = `${SITE}/share/a%20b?chat_type=0`;
  await waitFor(() => expect(appStore.getState().dialogs.shareLink).toEqual({ link }));
  expect(copied).toEqual([]);

  const close = vi.fn<() => void>();
  show(<ShareLinkDialog isOpen request={{ link }} close={close} />);
  await userEvent.click(screen.getByRole('button', { name: 'Copy Link' }));
  await waitFor(() => expect(close).toHaveBeenCalled());
  expect(copied).toEqual([link]);
});

test('a task goes to the gallery when it has something new to show', async () => {
  openChat({ chat_type: ChatType.Agent });
  show(<ChatTopBar pathname="/chat" />);
  answers = { 'gallery/list_detail': { ...ACCEPTED, gallery_details: [{ last_message_id: 2 }] } };
  await choose('Share', 'Publish to Gallery');
  await waitFor(() => expect(notices.join()).toContain('already published'));
  answers = { 'gallery/list_detail': { base_resp: { status_code: 1, status_msg: 'The gallery is closed' } } };
  await choose('Share', 'Publish to Gallery');
  await waitFor(() => expect(notices).toContain('The gallery is closed'));
  expect(appStore.getState().dialogs.publish).toBeUndefined();

  answers = { 'gallery/list_detail': { ...ACCEPTED, gallery_details: [{ last_message_id: 1 }] } };
  await choose('Share', 'Publish to Gallery');
  await waitFor(() => expect(appStore.getState().dialogs.publish).toEqual({ chatId: CHAT }));
});

test.each([
  ['it still runs', { chat_status: ChatStatus.Generating }, MessageType.User, /wait for the task/],
  ['it copies another one', {}, MessageType.Remix, /Only original projects/],
])('a task stays out of the gallery while %s', async (_why, fields, firstType, reason) => {
  openChat({ chat_type: ChatType.Agent, ...fields }, firstType);
  show(<ChatTopBar pathname="/chat" />);
  await userEvent.click(await screen.findByRole('button', { name: 'Share' }));
  const item = await screen.findByRole('menuitem', { name: 'Publish to Gallery' });
  expect(item).toHaveAttribute('aria-disabled', 'true');
  expect(item).toContainElement(screen.getByTitle(reason));
});

test('a quick chat becomes a task of the agent, unless the service refuses', async () => {
  openChat({ chat_type: ChatType.Chat });
  show(<ChatMessageList />);
  const button = await screen.findByRole('button', { name: 'Continue with Pro mode' });
  answers = { 'chat/continue_chat_with_agent': { base_resp: { status_code: 1, status_msg: 'No agent is free' } } };
  await userEvent.click(button);
  await waitFor(() => expect(notices).toContain('No agent is free'));
  await waitFor(() => expect(button).toBeEnabled());

  answers = {};
  await userEvent.click(button);
  expect(await screen.findByText('New chat will be in Pro mode')).toBeVisible();
  expect(button).not.toBeInTheDocument();
  const { chatType, chatHistoryMap } = appStore.getState().history;
  expect(chatType).toBe(ChatType.Agent);
  expect(chatHistoryMap[CHAT]).toMatchObject({ chat_type: ChatType.Agent, chat_status: ChatStatus.Generating });
});

test('the bar leads to the sign-in and to the rest of the site, and only there', async () => {
  signIn(false);
  const { unmount } = show(<ChatTopBar pathname="/" />);
  await userEvent.click(await screen.findByRole('button', { name: 'Docs' }));
  await userEvent.click(screen.getByRole('button', { name: 'Sign In' }));
  const called = () => shell.calls.map(({ channel, args }) => [channel, args[0]]);
  await waitFor(() =>
    expect(called()).toContainEqual([authBridge.navigateToLogin.channel, 'login:open_login_modal_login_click']),
  );
  expect(called()).toContainEqual([windowBridge.openExternal.channel, `${SITE}/docs/changelog`]);
  unmount();

  buildFlags.isWebBuild = false;
  openChat({ chat_type: ChatType.Chat });
  show(
    <>
      <ChatTopBar pathname="/chat" />
      <ChatMessageList />
    </>,
  );
  await act(async () => {});
  expect(screen.queryByRole('button', { name: /Share|Docs|Pro mode/ })).toBeNull();
});
