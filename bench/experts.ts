import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import { busyClock } from './built-page.ts';
import { withChatPage } from './chat-page.ts';
import { median, type Measurement } from './measurement.ts';

const PAGE = 20;
const SAMPLES = 5;
const FAR = 400 / PAGE;

/** The work of the page's main thread for each further page of the gallery, from the second on. */
const measurePages = () =>
  withChatPage(async ({ page, service }) => {
    const { experts } = service.cloud;
    for (let number = (FAR + SAMPLES) * PAGE; number > 0; number -= 1) {
      const setup = { name: `Expert ${number}`, description: 'Reads what you would rather not read, in three lines' };
      const { chat_id: chatId = 0 } = experts.create(setup);
      experts.publish(chatId, ExpertVisibility.Published);
    }
    await page.goto(new URL('/experts', page.url()).href);
    // A locator would look through the whole list again and again, and count as the page's work.
    const waitForCards = (count: number) =>
      page.evaluate(async (wanted) => {
        const cards = document.querySelector('[role=tabpanel]')?.getElementsByTagName('li');
        while ((cards?.length ?? 0) < wanted) await new Promise((later) => setTimeout(later, 20));
      }, count);
    await page.getByRole('tabpanel').waitFor();
    const busyTime = await busyClock(page);
    const works: number[] = [];
    for (let number = 1; number < FAR + SAMPLES; number += 1) {
      await waitForCards(number * PAGE);
      // What the page before has left to do.
      await page.waitForTimeout(300);
      const before = await busyTime();
      await page.evaluate(() => document.querySelector('#scroll_wrap')?.scrollTo({ top: 1e6 }));
      await waitForCards((number + 1) * PAGE);
      await page.waitForTimeout(300);
      works.push((await busyTime()) - before);
    }
    return median(works.slice(-SAMPLES)) / median(works.slice(0, SAMPLES));
  });

export const measurements: readonly Measurement[] = [
  {
    name: `Work for a further page of ${PAGE} experts below ${FAR * PAGE}, against that for the second to the sixth`,
    goal: 1.5,
    unit: 'times',
    run: measurePages,
  },
];
