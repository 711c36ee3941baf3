import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { DomainProvider, WebsiteEnv } from '#contract/records/website-codes.ts';
import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { appStore } from '#pages/core/store/app-store.ts';
import type { HistoryState } from '#pages/chat/history/history-slice.ts';
import { FinalDisplayType } from '#pages/chat/results/final-display.ts';
import { idleReducers } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { TaskCompletedFiles } from './TaskCompletedFiles.tsx';
import { WebsiteCardList } from './WebsiteCardList.tsx';

const website = (website_id: number, mode: WebsiteEnv, ...domains: [string, DomainProvider][]): ChatWebsite => ({
  website_id,
  mode,
  create_timestamp: website_id,
  connect_domains: domains.map(([domain, type]) => ({ domain, type })),
});

const draw = (cards: ReactNode) => render(<Provider store={appStore}>{cards}</Provider>);

beforeEach(() => {
  vi.stubGlobal('fetch', () => Promise.reject(new Error('offline')));
  openPage(new ScriptedShell().globals());
});

test("the newest published site is offered by the user's own domain, the others on demand", async () => {
  const websites = [
    website(1, WebsiteEnv.Prod, ['old.example', DomainProvider.OrbiskSpace]),
    website(
      2,
      WebsiteEnv.Prod,
      ['new.space.example', DomainProvider.OrbiskSpace],
      ['new.example', DomainProvider.Entri],
    ),
    website(3, WebsiteEnv.Preview, ['draft.example', DomainProvider.OrbiskSpace]),
  ];
  draw(<WebsiteCardList websites={websites} language="en" />);
  expect(screen.queryByText('old.example')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Open' }));
  await expect.poll(() => appStore.getState().dialogs.externalLink).toEqual({ url: 'https://new.example' });

  fireEvent.click(screen.getByRole('button', { name: 'Show All (1 more)' }));
  expect(screen.getByText('old.example')).toBeTruthy();
  expect(screen.queryByText('draft.example')).toBeNull();
});

test('a user who sees the settings of a site for the first time is told of them, once', async () => {
  const cards = (
    <ChatIdProvider chatId={1}>
      <WebsiteCardList websites={[website(1, WebsiteEnv.Prod, ['a.example', DomainProvider.Entri])]} language="en" />
    </ChatIdProvider>
  );
  const first = draw(cards);
  fireEvent.click(await screen.findByRole('button', { name: 'Close' }));
  await expect.poll(() => screen.queryByRole('button', { name: 'Close' })).toBeNull();
  first.unmount();
  draw(cards);
  await screen.findByRole('button', { name: 'Settings' });
  expect(screen.queryByText('Supports watermark removal')).toBeNull();
});

test('a finished task leads to its site as soon as the address is known', async () => {
  const link = Promise.withResolvers<Response>();
  vi.stubGlobal('fetch', () => link.promise);
  const attachments = [{ file: { file_name: 'deploy_url.txt', file_url: 'https://files.example/deploy_url.txt' } }];
  const message = { msg_id: 1, msg_type: MessageType.File, msg_content: '', timestamp: 1, attachments };
  draw(<TaskCompletedFiles data={message as ChatMessage} language="en" />);
  await screen.findByText('Agent has completed the current task');
  link.resolve(new Response('site: https://tides.example'));
  await screen.findByText('Agent has completed the current task, check deployment result');
});

test('a slide deck can also be had as a file', async () => {
  const history = { currentChatId: 1, finalDisplay: { type: FinalDisplayType.DeployUrl } } as HistoryState;
  openPage({}, { ...idleReducers, history: () => history });
  const deck = { ...website(1, WebsiteEnv.Prod, ['a.example', DomainProvider.Default]), project_type: 'webPPT' };
  draw(<WebsiteCardList websites={[deck]} language="en" />);
  fireEvent.click(screen.getByRole('button', { name: 'Download' }));
  expect(await screen.findByText('PDF')).toBeTruthy();
});
