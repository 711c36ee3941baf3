import { withChatPage } from './chat-page.ts';
import type { Measurement } from './measurement.ts';
import { createMessage } from './open-chat.ts';

const CHATS = 40;
const MESSAGES = 200;

const measureHeap = () =>
  withChatPage(async ({ page, service }) => {
    const session = await page.context().newCDPSession(page);
    const heap = async () => {
      // What the first round lets go of can hold on to more.
      for (let round = 0; round < 3; round += 1) await session.send('HeapProfiler.collectGarbage');
      return (await session.send('Runtime.getHeapUsage')).usedSize;
    };
    const messages = Array.from({ length: MESSAGES }, (_, place) => createMessage(place));
    const endOf = (index: number) => `The end of chat ${index}`;
    const chats = Array.from({ length: CHATS }, (_, index) =>
      service.addChat({ chat_title: `Chat ${index}` }, [
        ...messages,
        { ...createMessage(0), msg_content: endOf(index) },
      ]),
    );
    await page.reload();
    await page.getByText(`Chat ${CHATS - 1}`).waitFor();

    /** As the task list does. */
    const open = async (index: number) => {
      await page.evaluate((address) => {
        history.pushState({}, '', address);
        dispatchEvent(new PopStateEvent('popstate'));
      }, `/chat?id=${chats[index]?.chat_id}`);
      await page.getByText(endOf(index)).waitFor();
    };
    // Code that runs often is compiled to more and more of it: both figures are taken after as many openings.
    for (let round = 0; round < CHATS; round += 1) await open(round % 2);
    const early = await heap();
    for (let index = 0; index < CHATS; index += 1) await open(index);
    return (await heap()) / early;
  });

export const measurements: readonly Measurement[] = [
  {
    name: `Heap of a page after ${CHATS} chats have been opened in it, against that after ${CHATS} turns between two`,
    goal: 1.2,
    unit: 'times',
    run: measureHeap,
  },
];
