import { ToolType } from '#contract/records/tool-type.ts';
import { letUserSignIn, tellOrder } from './browser-scripts.ts';
import type { Script } from './scripts.ts';

/** Shops in the browser on the agent's own machine: the user watches it, and signs in there. */
export const shopInCloud: Script = async (turn, tools) => {
  const browser = tools.browsers.open(turn.chatId);
  await turn.say(
    turn.inLanguage(
      'I will look for a tide clock in the Harbour Shop, in a browser of my own. You can watch me in the panel.',
      '我会在自己的浏览器里去港口商店找一个潮汐钟。你可以在面板中观看。',
    ),
  );
  const task = turn.inLanguage('Buy a tide clock in the Harbour Shop', '在港口商店购买潮汐钟');
  const step = { name: 'browser_use', type: ToolType.BrowserUse, args: { task } };
  let isSignedIn = true;
  await turn.step(step, async () => {
    const open = async (...visit: Parameters<typeof browser.open>) => {
      await browser.open(...visit);
      await turn.pause();
    };
    await open('/shop');
    await open('/shop?q=clock');
    await open('/shop/basket', { article: 'tide-clock' });
    await open('/shop/checkout');
    if (browser.path.startsWith('/shop/sign-in')) isSignedIn = await letUserSignIn(turn, tools);
    return { page_title: browser.title };
  });
  if (isSignedIn) await tellOrder(turn, browser.title);
};
