import { readFileSync } from 'node:fs';
import { MessageType } from '#contract/records/message.ts';
import { withChatPage } from './chat-page.ts';
import type { Measurement } from './measurement.ts';
import { compareOpening, type NewChat } from './open-chat.ts';
import { type Typing, typeText, typingMeasurements, watchKeys } from './typing.ts';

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

    const times: Typing = { idle: [], busy: [] };
    for (let round = 0; round < ROUNDS; round += 1) {
      times.idle.push(...(await typeText(page)));
      const before = await pictures.count();
      answer([diagram(150), diagram(150)].join('\n\n'));
      // Only what comes near the view is drawn.
      await page.locator('.mermaid-block-wrapper').last().scrollIntoViewIfNeeded();
      times.busy.push(...(await typeText(page)));
      await pictures.nth(before).waitFor();
    }
    return times;
  });

/** The same chat with diagrams and forms, or with their code. */
function makeChat(title: string, isDrawn: boolean): NewChat {
  const messages = Array.from({ length: MESSAGES }, (_, index) => {
    if (index % 2 === 0) return { msg_type: MessageType.User, msg_content: `How do they go? (${index})` };
    const text = index % 10 < 6 ? diagram(6) : FORM;
    const written = isDrawn ? text : `\`\`\`text\n${text.replaceAll('```', '')}\n\`\`\``;
    return { msg_type: MessageType.Agent, msg_content: written };
  });
  return { title, messages };
}

export const measurements: readonly Measurement[] = [
  ...typingMeasurements('while a diagram of 150 nodes is drawn', measureTyping),
  {
    name: `Opening a chat of ${MESSAGES} messages with diagrams and forms, against one with code in their place`,
    goal: 1.3,
    unit: 'times',
    run: () => compareOpening(makeChat('Drawn', true), makeChat('Written', false)),
  },
];
