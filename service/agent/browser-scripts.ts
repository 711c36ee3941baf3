import { ChatStatus, StopBizType } from '#contract/records/chat.ts';
import type { CompactPageStructure } from '#contract/bridge/browser.ts';
import { BROWSER_TOOL_NAMES } from '#contract/tools.ts';
import { block, plain } from './markdown.ts';
import { callLocalTool } from './on-machine.ts';
import type { Script, Tools } from './scripts.ts';
import type { Turn } from './turn.ts';

const TIME_TO_TAKE_OVER = 300_000;
/** A page may take half a minute to load. */
const TIME_PER_CALL = 60_000;

/** Under this id the agent waits until the user gives its browser back. */
export const handoverOf = (chatId: number): string => `browser of ${chatId}`;

/** What the agent reads of a page. */
interface PageRecord {
  readonly page_title: string;
  readonly page_url: string;
  readonly page_structure?: CompactPageStructure;
}

/** The script ends here, with words about why. */
class Stuck extends Error {}

/** The user's browser as a script uses it: each call is a step, and one that fails ends the script. */
function openBrowser(turn: Turn, tools: Tools) {
  const call = async <Result>(
    tool: keyof typeof BROWSER_TOOL_NAMES,
    args: object,
    why: readonly [english: string, chinese: string],
  ): Promise<Result> => {
    const task_description = turn.inLanguage(...why);
    const name = BROWSER_TOOL_NAMES[tool];
    const answer = await callLocalTool<Result>(turn, tools, name, { ...args, task_description }, TIME_PER_CALL);
    if ('failure' in answer) throw new Stuck(answer.failure);
    return answer.result;
  };
  const visit = async (url: string, why: readonly [string, string]) => {
    try {
      await call('NAVIGATE', { url }, why);
    } catch (error) {
      // On a busy machine: the page goes on loading, as the answer says.
      if (!(error instanceof Stuck && error.message.includes('Page load timeout'))) throw error;
      await call('WAIT_FOR', { selector: 'main' }, ['Wait for the page', '等待页面']);
    }
  };
  const read = () => call<PageRecord>('GET_DOM', {}, ['Read the page', '阅读页面']);
  /** Clicks what bears this name, as the list of the page has it. */
  const click = async (wanted: string, why: readonly [string, string]) => {
    const { page_structure: page, page_title: title } = await read();
    const element = page?.e.find(({ n: name }) => name.includes(wanted));
    if (!element) throw new Stuck(`“${title}” has no “${wanted}”`);
    await call('CLICK', { selector: element.s }, why);
  };
  /** For what may fail without harm. */
  const attempt = async (...step: Parameters<typeof call>) => {
    await call(...step).catch((error: unknown) => {
      if (!(error instanceof Stuck)) throw error;
    });
  };
  return { call, visit, read, click, attempt };
}

type Browser = ReturnType<typeof openBrowser>;

/** Plays a script that needs the browser; whatever stops it is told in the chat. */
const withBrowser =
  (play: (turn: Turn, browser: Browser, tools: Tools) => Promise<ChatStatus | void>): Script =>
  async (turn, tools) => {
    try {
      return await play(turn, openBrowser(turn, tools), tools);
    } catch (error) {
      if (!(error instanceof Stuck)) throw error;
      return turn.say(
        turn.inLanguage(
          `I got stuck in the browser:\n\n${block(error.message)}\n\nThe page is as I left it.`,
          `浏览器操作受阻：\n\n${block(error.message)}\n\n页面保持在我停下的状态。`,
        ),
      );
    }
  };

/** Lets the user use the agent's browser. Answers whether they gave it back, or never came. */
async function waitForUser({ chatId, feed, signal }: Turn, { reports }: Tools): Promise<boolean> {
  const end = Date.now() + TIME_TO_TAKE_OVER;
  feed.status(chatId, ChatStatus.WaitBrowserTakeover, {
    // The countdown of the client reads seconds.
    status_end_timestamp: Math.floor(end / 1000),
    stop_biz_type: StopBizType.BrowserAgentSensitiveScene,
  });
  const isBack = await reports.wait<boolean>(handoverOf(chatId), signal, TIME_TO_TAKE_OVER);
  signal.throwIfAborted();
  feed.status(chatId, ChatStatus.Generating);
  return isBack ?? false;
}

/** What comes now is for the user to type. Answers whether they gave the browser back. */
export async function letUserSignIn(turn: Turn, tools: Tools): Promise<boolean> {
  await turn.say(
    turn.inLanguage(
      'The tide clock is in the basket. Now the shop wants a password, which is not for me to type: please take over, sign in, and give the browser back.',
      '潮汐钟已放入购物篮。商店现在要求输入密码，这不该由我来填写：请接管浏览器，登录后再交还给我。',
    ),
  );
  const isBack = await waitForUser(turn, tools);
  if (!isBack) {
    await turn.say(
      turn.inLanguage(
        'Nobody took the browser over, so the clock waits in the basket.',
        '没有人接管浏览器，潮汐钟留在购物篮中。',
      ),
    );
  }
  return isBack;
}

/** Says what the page shows after the sign-in. */
export const tellOrder = (turn: Turn, title: string): Promise<void> =>
  turn.say(
    title.startsWith('Checkout')
      ? turn.inLanguage(
          'Thank you, the shop knows you now. One tide clock, **€49**: the last click, “Order and pay”, is yours.',
          '谢谢，商店已识别你的身份。一个潮汐钟，**49 欧元**：最后一步“Order and pay”由你来点。',
        )
      : turn.inLanguage(
          `I have the browser back. It shows “${plain(title)}”, not the checkout, so I leave the basket as it is.`,
          `浏览器已交还。当前页面是“${plain(title)}”，不是结账页面，购物篮保持不变。`,
        ),
  );

export const shopForUser = withBrowser(async (turn, { call, visit, read, click, attempt }, tools) => {
  await turn.say(
    turn.inLanguage(
      'I will look for a tide clock in the Harbour Shop. Watch me in the panel, or go on with your own work.',
      '我去港口商店找一个潮汐钟。你可以在面板中观看，也可以继续做自己的事。',
    ),
  );
  await visit(`${tools.origin()}/shop`, ['Open the shop', '打开商店']);
  const search = { selector: 'input[type="search"]', text: 'clock', clear: true };
  await call('TYPE', search, ['Look for clocks', '搜索时钟']);
  await call('PRESS_KEY', { key: 'Enter' }, ['Start the search', '开始搜索']);
  await call('WAIT_FOR', { selector: 'input[value="clock"]' }, ['Wait for the list', '等待结果']);
  await click('Tide clock', ['Put the tide clock into the basket', '将潮汐钟放入购物篮']);
  await call('WAIT_FOR', { selector: 'a[href="/shop/checkout"]' }, ['Wait for the basket', '等待购物篮']);
  await click('checkout', ['Go to the checkout', '前往结账']);
  await call('WAIT_FOR', { selector: 'h1' }, ['Wait for the checkout', '等待结账页面']);

  const { page_url: address } = await read();
  if (address.includes('/sign-in') && !(await letUserSignIn(turn, tools))) return;
  const { page_title: title } = await read();
  // There is none while the application is in the background.
  await attempt('SCREENSHOT', {}, ['Keep a picture of the order', '保存订单截图']);
  await tellOrder(turn, title);
});

/** Asks in the chat for the sign-in; the user's "continue" begins the script anew. */
export const checkOrders = withBrowser(async (turn, { visit, read, attempt }, { origin }) => {
  await visit(`${origin()}/shop/orders`, ['Open the orders', '打开订单']);
  const { page_url: address } = await read();
  if (address.includes('/sign-in')) {
    const text = turn.inLanguage(
      'The shop shows orders only after a sign-in. Please sign in beside the chat; I don’t see what you type.',
      '商店要求登录后才能查看订单。请在旁边的浏览器中登录，我看不到你输入的内容。',
    );
    await turn.say(`<genui-wait-user-login>${text}</genui-wait-user-login>`);
    turn.stopReason = StopBizType.BrowserAgentSensitiveScene;
    return ChatStatus.WaitInput;
  }
  await attempt('SCREENSHOT', {}, ['Keep a picture of the orders', '保存订单截图']);
  return turn.say(turn.inLanguage('These are your orders, as the shop lists them.', '这是商店列出的你的订单。'));
});

/** Goes through the rest of the shop: what a page can do to whoever drives it. */
export const exploreShop = withBrowser(async (turn, { call, visit, read, click, attempt }, { origin }) => {
  const shop = `${origin()}/shop`;
  await visit(shop, ['Open the shop', '打开商店']);
  await visit(`${shop}/help`, ['Open the help', '打开帮助']);
  await call('HOVER', { selector: 'nav a' }, ['Look at the links', '查看链接']);
  await click('price list', ['Download the price list', '下载价目表']);
  await click('Ask the shop', ['Open a window', '打开窗口']);
  await call('GO_BACK', {}, ['Go back', '返回']);
  await call('GO_FORWARD', {}, ['Go forward', '前进']);
  await call('SCROLL', { direction: 'down', distance: 200 }, ['Scroll down', '向下滚动']);
  // One of its pictures never comes. The page can be used all the same.
  await attempt('NAVIGATE', { url: `${shop}/trouble` }, ['Open a page that misbehaves', '打开一个有问题的页面']);
  await click('Ask something', ['Let the page ask', '让页面提问']);
  const { page_title: title } = await read();
  return turn.say(turn.inLanguage(`I came as far as “${plain(title)}”.`, `我最后到达“${plain(title)}”。`));
});
