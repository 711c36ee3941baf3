import { readFileSync } from 'node:fs';
import type { Page } from 'playwright';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { type Service, startService } from '#service/start-service.ts';
import type { NewMessage } from '#service/store/chat-store.ts';
import { withBuiltPage } from './built-page.ts';
import type { Bench, Cost } from './chat-events/start.ts';
import { timesBetween } from './main-thread.ts';
import type { Measurement } from './measurement.ts';

declare const bench: Bench;

const LENGTH = 200_000;
/** Five seconds of a stream. */
const CHUNKS = 250;
const CHUNK_DELAY_MS = 20;
const CHARACTERS = 14;
const MESSAGES = 500;
const OPENINGS = 31;

const sample = readFileSync('service/agent/samples/long-answer.en.md', 'utf8');
const words = (length: number) => sample.repeat(Math.ceil(length / sample.length)).slice(0, length);

/** What a long task leaves: questions, answers with reasoning, steps with their results, and files. */
function createMessage(index: number): NewMessage {
  if (index % 10 === 0) return { msg_type: MessageType.User, msg_content: words(200) };
  if (index % 10 === 9) {
    const attachments = [1, 2, 3].map((file) => ({
      file: { file_name: `report-${index}-${file}.md`, file_url: 'a/b' },
    }));
    return { msg_type: MessageType.File, msg_content: '', attachments };
  }
  if (index % 3 === 0) return { msg_type: MessageType.Agent, msg_content: words(1500), thinking_content: words(800) };
  const tool_call = {
    tool_call_id: `call-${index}`,
    tool_call_name: 'bash',
    tool_type: ToolType.Bash,
    tool_call_args: JSON.stringify({ command: 'ls -la' }),
    tool_call_status: ToolCallStatus.Finished,
    tool_call_result_data: JSON.stringify({ stdout: words(1500) }),
  };
  return { msg_type: MessageType.Agent, msg_content: words(100), tool_call };
}

/** An isolated page has a clock that is fine enough. */
const ISOLATED = { 'cross-origin-opener-policy': 'same-origin', 'cross-origin-embedder-policy': 'require-corp' };

async function withPage<T>(work: (page: Page, service: Service, token: string) => Promise<T>): Promise<T> {
  const service = await startService();
  const token = service.signIn().accessToken;
  const measure = async (page: Page) => {
    await page.evaluate(([origin, key]) => bench.start(origin, key), [service.origin, token] as const);
    return work(page, service, token);
  };
  return withBuiltPage('chat-events', measure, ISOLATED).finally(() => service.close());
}

/** A cost of a millisecond as it is in a quiet moment: other programs and fresh memory only add to it. */
const undisturbed = (times: readonly number[]) => times.toSorted((a, b) => a - b)[times.length >> 4] ?? 0;

/** How much more the store costs than reading what came. */
const ratioOf = (costs: readonly Cost[]) =>
  undisturbed(costs.map(({ applying }) => applying)) / undisturbed(costs.map(({ reading }) => reading));

const measureChunks = (fieldsOf: (text: string) => Partial<ChatMessage>) =>
  withPage(async (page, service, token) => {
    const { feed } = service.cloud;
    const messages = Array.from({ length: MESSAGES }, (_, index) => createMessage(index));
    const { chat_id: chatId } = service.addChat({}, messages);
    await page.evaluate((id) => bench.openChat(id), chatId);
    const follow = ([origin, key, count]: readonly [string, string, number]) => bench.followChunks(origin, key, count);
    const followed = page.evaluate(follow, [service.origin, token, CHUNKS] as const);
    while (service.connections() === 0) await new Promise((later) => setTimeout(later, CHUNK_DELAY_MS));

    const text = words(LENGTH + CHUNKS * CHARACTERS);
    const message = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
    for (let index = 1; index <= CHUNKS; index += 1) {
      const fields = fieldsOf(text.slice(0, LENGTH + index * CHARACTERS));
      feed.chunk({ ...message, ...fields, timestamp: feed.chats.now() }, index, false);
      await new Promise((later) => setTimeout(later, CHUNK_DELAY_MS));
    }
    return ratioOf(await followed);
  });

const measureOpening = () =>
  withPage(async (page, service) => {
    const marks: [string, string][] = [
      ['parsing', 'parsed'],
      ['parsed', 'taken over'],
    ];
    const [parsing = [], takingOver = []] = await timesBetween(page, marks, async () => {
      for (let opening = 0; opening < OPENINGS; opening += 1) {
        const messages = Array.from({ length: MESSAGES }, (_, index) => createMessage(index));
        const { chat_id: chatId } = service.addChat({}, messages);
        await page.evaluate((id) => bench.openChat(id), chatId);
      }
    });
    return undisturbed(takingOver) / undisturbed(parsing);
  });

export const measurements: readonly Measurement[] = [
  {
    name: 'Handling a chunk of an answer of 200 KB, against reading its frame',
    goal: 1,
    unit: 'times',
    run: () => measureChunks((text) => ({ msg_content: text })),
  },
  {
    name: 'The same when half of it is reasoning',
    goal: 1,
    unit: 'times',
    run: () =>
      measureChunks((text) => ({ thinking_content: text.slice(0, LENGTH / 2), msg_content: text.slice(LENGTH / 2) })),
  },
  {
    name: 'Taking over 500 messages of a chat, against parsing them',
    goal: 1,
    unit: 'times',
    run: measureOpening,
  },
];
