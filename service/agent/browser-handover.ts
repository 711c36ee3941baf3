import { ChatStatus, StopBizType } from '#contract/records/chat.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { Script } from './scripts.ts';

const TIME_TO_TAKE_OVER = 300_000;

/** Under this id the agent waits until the user gives its browser back. */
export const handoverOf = (chatId: number): string => `browser of ${chatId}`;

export const handBrowserOver: Script = async (turn, { reports }) => {
  const { chatId, feed, signal } = turn;
  await turn.say(
    turn.inLanguage('There is a sign-in page that only you can get past.', '遇到了一个只有你能完成的登录页面。'),
  );
  const end = Date.now() + TIME_TO_TAKE_OVER;
  feed.status(chatId, ChatStatus.WaitBrowserTakeover, {
    // The countdown of the client reads seconds.
    status_end_timestamp: Math.floor(end / 1000),
    stop_biz_type: StopBizType.BrowserAgentSensitiveScene,
  });
  const isBack = await reports.wait<boolean>(handoverOf(chatId), signal, TIME_TO_TAKE_OVER);
  signal.throwIfAborted();
  feed.status(chatId, ChatStatus.Generating);
  const args = { url: 'https://example.com/account' };
  await turn.cloudStep({ name: 'view', type: ToolType.View, args }, { ...args, title: 'Account' });
  await turn.say(
    isBack
      ? turn.inLanguage(
          'Thank you. I have the browser back and went on from your page.',
          '谢谢，浏览器已交还，我从你停下的页面继续。',
        )
      : turn.inLanguage(
          'Nobody took the browser over, so I went on without signing in.',
          '没有人接管浏览器，我跳过登录继续了。',
        ),
  );
};
