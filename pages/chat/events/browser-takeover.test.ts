import { expect, onTestFinished, test } from 'vitest';
import { appStore } from '#pages/core/store/app-store.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { handleTakeOverBrowser } from './browser-takeover.ts';

test('who presses "End Takeover" twice on a slow line gives the browser back once, and hears of no failure', async () => {
  const { service } = await openSessionPage();
  onTestFinished(() => service.close());
  const path = 'continue_agent_browser_use';
  const answer = service.hold(path);
  const giveBack = () => appStore.dispatch(handleTakeOverBrowser({ chat_id: 7, isTakeOver: false }));
  const first = giveBack();
  await giveBack();
  await answer.arrived;
  answer.letGo();
  await first;
  expect(service.requests.filter((request) => request.path.endsWith(path))).toHaveLength(1);
});
