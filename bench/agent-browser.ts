import { chromium } from 'playwright';
import { listElements } from '../main/modules/browser/element-list.ts';
import { PageCall, type Send } from '../main/modules/browser/page-call.ts';
import { PageWorld } from '../main/modules/browser/page-world.ts';
import { click } from '../main/modules/browser/pointer.ts';
import { Application } from '../testing/application.ts';
import { CHROMIUM } from '../testing/chromium.ts';
import { type Measurement, ratio, timed } from './measurement.ts';

/** What takes only a moment is easily disturbed, so it is measured more often. */
const SHORT_ROUNDS = 101;
const SIZE = { x: 0, y: 0, width: 900, height: 700 };
const PARAGRAPHS = '<p>text <b>bold</b> more <i>words</i></p>'.repeat(7);
const MANY_BUTTONS = Array.from(
  { length: 500 },
  (_, item) => `<section><h3>Item ${item}</h3>${PARAGRAPHS}<button>Buy ${item}</button></section>`,
).join('');

/** One call's time against that of bare commands on the same page. The call's own pauses are left out. */
async function compare(
  ours: (page: PageCall) => Promise<unknown>,
  bare: (send: Send) => Promise<unknown>,
  rounds?: number,
) {
  const browser = await chromium.launch(CHROMIUM);
  try {
    const page = await browser.newPage({ viewport: SIZE });
    await page.setContent(MANY_BUTTONS);
    const session = await page.context().newCDPSession(page);
    const send = session.send.bind(session) as Send;
    const world = new PageWorld();
    const subject = () => {
      const call = new PageCall(send, world);
      call.pause = () => Promise.resolve();
      return timed(() => ours(call));
    };
    return await ratio(subject, () => timed(() => bare(send)), rounds);
  } finally {
    await browser.close();
  }
}

/** What lies there can change when the pointer comes, so a click looks before and after that. */
async function clickBarely(send: Send) {
  const at = { x: 450, y: 350 };
  const look = () => send('Runtime.evaluate', { expression: 'document.elementFromPoint(450, 350).tagName' });
  await look();
  await send('Input.dispatchMouseEvent', { type: 'mouseMoved', ...at });
  await look();
  await send('Input.dispatchMouseEvent', { type: 'mousePressed', button: 'left', clickCount: 1, ...at });
  await send('Input.dispatchMouseEvent', { type: 'mouseReleased', button: 'left', clickCount: 1, ...at });
}

async function compareScreenshots() {
  const application = await Application.create();
  try {
    application.signIn();
    await application.start();
    const tab = await application.page('/');
    await tab.evaluate((bounds) => browserAPI.create(bounds), { ...SIZE, y: 100 });
    await tab.evaluate((url) => browserAPI.navigate({ url }), `${application.service.origin}/shop`);
    const ours = async () => {
      const answer = await tab.evaluate(() => browserAPI.screenshot());
      if (!answer.success) throw new Error(answer.error);
      return answer.duration ?? NaN;
    };
    const bare = () =>
      application.electron.evaluate(async ({ webContents }) => {
        const page = webContents.getAllWebContents().find((one) => one.getURL().endsWith('/shop'));
        const start = performance.now();
        await page?.debugger.sendCommand('Page.captureScreenshot');
        return performance.now() - start;
      });
    return await ratio(ours, bare, SHORT_ROUNDS);
  } finally {
    await application.close();
  }
}

export const measurements: readonly Measurement[] = [
  {
    name: "the agent's list of a page with 500 buttons, against the whole accessibility tree",
    goal: 0.2,
    unit: 'times',
    run: () => compare(listElements, (send) => send('Accessibility.getFullAXTree')),
  },
  {
    name: "the agent's click at a position without its pauses, against two looks at the page and three mouse events",
    goal: 1.5,
    unit: 'times',
    run: () =>
      compare((page) => click(page, { normalized_position: { x: 0.5, y: 0.5 } }, SIZE), clickBarely, SHORT_ROUNDS),
  },
  {
    name: "the agent's screenshot, against the bare command",
    goal: 1.1,
    unit: 'times',
    run: compareScreenshots,
  },
];
