import type { Page } from 'playwright';
import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import { busyClock } from './built-page.ts';
import { withChatPage } from './chat-page.ts';
import { type Measurement, ratio } from './measurement.ts';

const PAGE = 20;
const PAGES = 5;
const FAR = 400;
const ROUNDS = 3;

/** Scrolls to the end of the list, which loads one page, and waits until that is drawn. Answers how long the list is. */
const loadPage = (page: Page) =>
  page.evaluate(async () => {
    const cards = document.querySelector('[role=tabpanel]')?.getElementsByTagName('li');
    const count = cards?.length ?? 0;
    document.querySelector('#scroll_wrap')?.scrollTo({ top: 1e6 });
    while (cards?.length === count) await new Promise((later) => setTimeout(later, 20));
    await new Promise(requestAnimationFrame);
    await new Promise((later) => requestIdleCallback(later));
    return cards?.length ?? 0;
  });

/** The work of the page's main thread for further pages of the gallery, far down and at its beginning. */
const measurePages = () =>
  withChatPage(async ({ page, service }) => {
    const { experts } = service.cloud;
    for (let number = FAR + (PAGES + 2) * PAGE; number > 0; number -= 1) {
      const setup = { name: `Expert ${number}`, description: 'Reads what you would rather not read, in three lines' };
      const { chat_id: chatId = 0 } = experts.create(setup);
      experts.publish(chatId, ExpertVisibility.Published);
    }
    const busyTime = await busyClock(page);
    const loadPages = async () => {
      const before = await busyTime();
      for (let number = 0; number < PAGES; number += 1) await loadPage(page);
      return (await busyTime()) - before;
    };
    const begin = async () => {
      await page.goto(new URL('/experts', page.url()).href);
      await page.getByRole('tabpanel').getByRole('listitem').first().waitFor();
      await loadPage(page);
      return loadPages();
    };
    const goOn = async () => {
      while ((await loadPage(page)) < FAR);
      return loadPages();
    };
    return ratio(goOn, begin, ROUNDS);
  });

export const measurements: readonly Measurement[] = [
  {
    name: `Work for further pages of experts below ${FAR}, against that for the first ones`,
    goal: 1.5,
    unit: 'times',
    run: measurePages,
  },
];
