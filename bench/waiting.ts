import type { Page } from 'playwright';
import { MessageType } from '#contract/records/message.ts';
import { withChatPage } from './chat-page.ts';
import { type Measurement, median } from './measurement.ts';

/** So long that a second more or less of a busy machine hardly counts. */
const SLOWNESS = 8000;
const TEXT = 'High tide is at noon.';

/** How many slow answers, one after the other, a user waits for who opens a task. */
const countAnswers = (come: (page: Page, address: string) => Promise<unknown>) =>
  withChatPage(async ({ page, service }) => {
    const message = { msg_type: MessageType.Agent, msg_content: TEXT };
    const tides = new URL(`/chat?id=${service.addChat({ chat_title: 'Tides' }, [message]).chat_id}`, page.url()).href;
    const ferries = new URL(`/chat?id=${service.addChat({ chat_title: 'Ferries' }).chat_id}`, page.url()).href;
    const wait = async (delay: number) => {
      service.slowDown(0);
      await page.goto(ferries);
      await page.getByRole('button', { name: 'Tides' }).waitFor();
      // What the page asks for by itself has come.
      await page.waitForLoadState('networkidle');
      service.slowDown(delay);
      const begin = performance.now();
      await come(page, tides);
      await page.getByText(TEXT).waitFor();
      return performance.now() - begin;
    };
    await wait(0);
    const quick = await wait(0);
    return ((await wait(SLOWNESS)) - quick) / SLOWNESS;
  });

const ROUNDS = 7;

/** Milliseconds until the settings have been painted. */
const openSettings = (page: Page) =>
  page.evaluate(async () => {
    const frame = () => new Promise(requestAnimationFrame);
    const find = async (selector: string, text: RegExp) => {
      for (;;) {
        const found = [...document.querySelectorAll<HTMLElement>(selector)].find((one) => text.test(one.innerText));
        if (found) return found;
        await frame();
      }
    };
    document.querySelector<HTMLElement>('[aria-label^="Account menu"]')?.click();
    const entry = await find('[role=menuitem]', /^Settings$/);
    const start = performance.now();
    entry.click();
    await find('[role=dialog]', /User Name/);
    await frame();
    return performance.now() - start;
  });

/** What the first opening costs beyond the second, measured by what it takes to load the whole page. */
const compareOpenings = () =>
  withChatPage(async ({ page }) => {
    const ratios: number[] = [];
    for (let round = 0; round < ROUNDS; round += 1) {
      await page.reload({ waitUntil: 'commit' });
      const loading = await page.evaluate(async () => {
        while (!document.querySelector('[role=textbox]')) await new Promise(requestAnimationFrame);
        return performance.now();
      });
      await page.getByRole('button', { name: /^Account menu/ }).waitFor();
      await page.waitForLoadState('networkidle');
      const first = await openSettings(page);
      await page.keyboard.press('Escape');
      await page.getByRole('dialog').waitFor({ state: 'detached' });
      const second = await openSettings(page);
      ratios.push((first - second) / loading);
    }
    return median(ratios);
  });

export const measurements: readonly Measurement[] = [
  {
    name: 'slow answers that a reloaded task waits for',
    goal: 1.2,
    unit: 'times',
    run: () => countAnswers((page, address) => page.goto(address, { waitUntil: 'commit' })),
  },
  {
    name: 'slow answers that a click on a task waits for',
    goal: 1.2,
    unit: 'times',
    run: () => countAnswers((page) => page.getByRole('button', { name: 'Tides' }).click()),
  },
  {
    name: 'The first opening of the settings beyond the second, against loading the page',
    goal: 1.5,
    unit: 'times',
    run: compareOpenings,
  },
];
