import { readFileSync } from 'node:fs';
import { MessageType } from '#contract/records/message.ts';
import { withChatPage } from './chat-page.ts';
import { median, ratio, type Measurement } from './measurement.ts';
import { openTask } from './open-chat.ts';
import { FRAME, late, typeText, watchKeys } from './typing.ts';

const ROUNDS = 3;
const MESSAGES = 200;
const FORM = readFileSync('service/agent/samples/form.en.md', 'utf8');

/** Every call gives another one, so that none is known already. */
let count = 0;
function diagram(nodes: number): string {
  count += 1;
  const steps = Array.from(
    { length: nodes },
    (_, at) => `  N${at >> 3}[Step ${at >> 3}] --> N${at + 1}[Step ${at + 1}]`,
  );
  return `\`\`\`mermaid\nflowchart LR\n  S[Start ${count}] --> N0\n${steps.join('\n')}\n\`\`\``;
}

interface Typing {
  readonly idle: number[];
  readonly drawing: number[];
}

const measureTyping = (): Promise<Typing> =>
  withChatPage(async ({ page, service }) => {
    const question = { msg_type: MessageType.User, msg_content: 'How do the boats go?' };
    const { chat_id: chatId } = service.addChat({ chat_title: 'Boats' }, [question]);
    const answer = (text: string) =>
      service.cloud.feed.message(chatId, { msg_type: MessageType.Agent, msg_content: text });
    const pictures = page.locator('.mermaid-graph img');
    await page.addInitScript(watchKeys);
    await page.goto(new URL(`/chat?id=${chatId}`, page.url()).href);
    await page.getByText(question.msg_content).waitFor();
    // The library loads once.
    answer(diagram(1));
    await pictures.first().waitFor();

    const times: Typing = { idle: [], drawing: [] };
    for (let round = 0; round < ROUNDS; round += 1) {
      times.idle.push(...(await typeText(page)));
      const before = await pictures.count();
      answer([diagram(150), diagram(150)].join('\n\n'));
      // Only what comes near the view is drawn.
      await page.locator('.mermaid-block-wrapper').last().scrollIntoViewIfNeeded();
      times.drawing.push(...(await typeText(page)));
      await pictures.nth(before).waitFor();
    }
    return times;
  });

let measured: Promise<Typing> | undefined;
const typing = () => (measured ??= measureTyping());

const measureOpening = () =>
  withChatPage(async ({ page, service }) => {
    const tasks = [true, false].map((isDrawn) => {
      const title = isDrawn ? 'Drawn' : 'Written';
      const messages = Array.from({ length: MESSAGES }, (_, index) => {
        if (index % 2 === 0) return { msg_type: MessageType.User, msg_content: `How do they go? (${index})` };
        const text = index % 10 < 6 ? diagram(6) : FORM;
        const written = isDrawn ? text : `\`\`\`text\n${text.replaceAll('```', '')}\n\`\`\``;
        return { msg_type: MessageType.Agent, msg_content: written };
      });
      const { chat_id: chatId } = service.addChat({ chat_title: title }, messages);
      return { title, newestId: service.cloud.feed.chats.messages(chatId).at(-1)?.msg_id ?? 0 };
    });
    await page.reload();
    await page.getByText('Written').waitFor();
    const open = async (task: (typeof tasks)[number] | undefined) => {
      const time = await openTask(page, task?.title ?? '', task?.newestId ?? 0);
      await page.waitForTimeout(1500);
      return time;
    };
    for (const task of tasks) await open(task);
    return ratio(
      () => open(tasks[0]),
      () => open(tasks[1]),
    );
  });

export const measurements: readonly Measurement[] = [
  {
    name: 'How much later a typed key is on screen while a diagram of 150 nodes is drawn',
    goal: 1,
    unit: 'frames',
    run: async () => {
      const { idle, drawing } = await typing();
      return Math.max(0, median(drawing) - median(idle)) / FRAME;
    },
  },
  {
    name: 'The same in 95 % of the cases, with a diagram',
    goal: 2,
    unit: 'frames',
    run: async () => {
      const { idle, drawing } = await typing();
      return Math.max(0, late(drawing) - median(idle)) / FRAME;
    },
  },
  {
    name: `Opening a chat of ${MESSAGES} messages with diagrams and forms, against one with code in their place`,
    goal: 1.3,
    unit: 'times',
    run: measureOpening,
  },
];
