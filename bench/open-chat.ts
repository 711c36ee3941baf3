import type { Page } from 'playwright';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { NewMessage } from '#service/store/chat-store.ts';
import { withChatPage } from './chat-page.ts';
import { ratio, type Measurement } from './measurement.ts';

const SHORT = 30;
const LONG = 2000;

const answer = `## What the tide tables say

The harbour is **quiet at low tide**: the boats lie on the sand until noon.

| Day | High | Low |
|---|---|---|
| Saturday | 12:40 | 18:55 |
| Sunday | 13:25 | 19:40 |

\`\`\`ts
const hours = tides.map(({ high }) => high.getHours());
\`\`\`
`;

/** A long task in small: a question, steps, an answer. */
export function createMessage(index: number): NewMessage {
  if (index % 6 === 0) return { msg_type: MessageType.User, msg_content: `When is high tide? (${index})` };
  if (index % 6 === 5) return { msg_type: MessageType.Agent, msg_content: answer };
  const tool_call = {
    tool_call_id: `call-${index}`,
    tool_call_name: 'bash',
    tool_type: ToolType.Bash,
    tool_call_args: JSON.stringify({ command: `grep -n "day ${index}" tides.txt` }),
    tool_call_status: ToolCallStatus.Finished,
    tool_call_result_data: JSON.stringify({ stdout: '12:40 high\n18:55 low\n'.repeat(20) }),
  };
  return { msg_type: MessageType.Agent, msg_content: '', tool_call };
}

/** Milliseconds from the click on a task until its newest message has been painted. */
function openTask(page: Page, title: string, newestId: number): Promise<number> {
  return page.evaluate(
    async ([text, id]) => {
      const row = [...document.querySelectorAll('nav *, aside *, li *')].find(
        (element) => element.childElementCount === 0 && element.textContent === text,
      );
      const frame = () => new Promise(requestAnimationFrame);
      const isShown = () => {
        const { top = Infinity, bottom = 0 } =
          document.querySelector(`[data-msg-id="${id}"]`)?.getBoundingClientRect() ?? {};
        return top < innerHeight && bottom > 0;
      };
      const start = performance.now();
      (row as HTMLElement).click();
      while (!isShown()) await frame();
      await frame();
      return performance.now() - start;
    },
    [title, newestId] as const,
  );
}

export interface NewChat {
  readonly title: string;
  readonly messages: readonly NewMessage[];
}

/** How many times as long the first takes to open as the second. */
export const compareOpening = (...chats: readonly [subject: NewChat, anchor: NewChat]) =>
  withChatPage(async ({ page, service }) => {
    const openers = chats.map(({ title, messages }) => {
      const { chat_id: chatId } = service.addChat({ chat_title: title }, messages);
      const newestId = service.cloud.feed.chats.messages(chatId).at(-1)?.msg_id ?? 0;
      return async () => {
        const time = await openTask(page, title, newestId);
        // The rows that follow when the page is idle belong to nobody's click.
        await page.waitForTimeout(1500);
        return time;
      };
    });
    await page.reload();
    await page.getByText(chats[0].title).waitFor();
    for (const open of openers) await open();
    const [subject, anchor] = openers as [() => Promise<number>, () => Promise<number>];
    return ratio(subject, anchor);
  });

const makeChat = (count: number): NewChat => ({
  title: `Task of ${count}`,
  messages: Array.from({ length: count }, (_, index) => createMessage(index)),
});

export const measurements: readonly Measurement[] = [
  {
    name: `Opening a chat of ${LONG} messages, against one of ${SHORT}`,
    goal: 1.5,
    unit: 'times',
    run: () => compareOpening(makeChat(LONG), makeChat(SHORT)),
  },
];
