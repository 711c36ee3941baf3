import { readFileSync } from 'node:fs';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { streamText } from '#service/agent/stream-text.ts';
import type { NewMessage } from '#service/store/chat-store.ts';
import { type ChatPage, withChatPage } from './chat-page.ts';
import { tasksDuring } from './main-thread.ts';
import { type Measurement, ratio } from './measurement.ts';

const CALLS = 200;
const ROUNDS = 3;
/** Milliseconds until the page has settled, and for which it is watched. */
const SETTLING = 2500;
const WATCHED = 4000;

const text = readFileSync('service/agent/samples/long-answer.en.md', 'utf8').repeat(20);
const todos = Array.from({ length: 20 }, (_, place) => ({
  id: String(place),
  content: `Task ${place}`,
  status: 'pending',
}));

/** Steps that are alike in all but their tool. */
function makeSteps(tool_type: ToolType): NewMessage[] {
  return Array.from({ length: CALLS }, (_, index) => ({
    msg_type: MessageType.Agent,
    msg_content: '',
    tool_call: {
      tool_call_id: `call-${index}`,
      tool_call_name: '',
      tool_type: index === 0 && tool_type === ToolType.TodoUpdate ? ToolType.TodoWrite : tool_type,
      tool_call_args: JSON.stringify({ todos }),
      tool_call_status: ToolCallStatus.Finished,
    },
  }));
}

/** The work of the page's main thread while an answer comes below the steps. */
async function measureStream({ page, service }: ChatPage, tool: ToolType): Promise<number> {
  const stopping = new AbortController();
  const question = { msg_type: MessageType.User, msg_content: 'Tell me about the tides' };
  const { chat_id } = service.addChat({ chat_status: ChatStatus.Generating }, [question, ...makeSteps(tool)]);
  await page.goto(new URL(`/chat?id=${chat_id}`, page.url()).href);
  await page.getByText(question.msg_content).waitFor({ state: 'attached' });
  streamText(service.cloud.feed, { chat_id, text, rate: 50, characters: 14 }, stopping.signal);
  try {
    await page.waitForTimeout(SETTLING);
    const tasks = await tasksDuring(page, () => page.waitForTimeout(WATCHED));
    return tasks.reduce((total, time) => total + time, 0);
  } finally {
    stopping.abort();
  }
}

export const measurements: readonly Measurement[] = [
  {
    name: 'A chunk in a chat with 200 changes of the to-do list, against one with 200 other steps',
    goal: 1.1,
    unit: 'times',
    run: () =>
      withChatPage(async (place) => {
        await measureStream(place, ToolType.WriteFile);
        const measure = (tool: ToolType) => () => measureStream(place, tool);
        return ratio(measure(ToolType.TodoUpdate), measure(ToolType.WriteFile), ROUNDS);
      }),
  },
];
