import { readFileSync } from 'node:fs';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { pause } from '#service/agent/pace.ts';
import { streamText } from '#service/agent/stream-text.ts';
import type { Service } from '#service/start-service.ts';
import { type ChatPage, withChatPage } from './chat-page.ts';
import { framesOf, lostFrames, tasksDuring } from './main-thread.ts';
import { median, type Measurement } from './measurement.ts';

const ROUNDS = 3;
/** Chunks a second, and characters of each. */
const RATE = 50;
const CHARACTERS = 14;
/** By then everything that was there at the beginning has been typed. */
const TYPING_TIME = 5000;
/** Enough for a busy machine to draw it as well. */
const DRAWING_TIME = 120_000;
const SHORT = 12_000;
const LONG = 200_000;
const LONG_FILE = 1_000_000;
/** Answers that stream at once in chats that the page doesn't show. */
const ELSEWHERE = 9;

const sample = `${readFileSync('service/agent/samples/long-answer.en.md', 'utf8')}\n\n`;
/** The time in which the sample comes twice: so the same is drawn in each round, wherever it begins. */
const ROUND_TIME = (2 * sample.length * 1000) / (RATE * CHARACTERS);
/** What comes until a round has ended. */
const MORE = (CHARACTERS * RATE * (TYPING_TIME + DRAWING_TIME + 2 * ROUND_TIME)) / 1000;
const text = sample.repeat(Math.ceil((LONG_FILE + MORE) / sample.length));

/** Writes into a chat, beginning with so many characters at once. */
type Writer = (service: Service, chatId: number, signal: AbortSignal) => void;

const writeAnswer =
  (start: number): Writer =>
  ({ cloud }, chat_id, signal) => {
    const stream = { chat_id, text: text.slice(0, start + MORE), rate: RATE, characters: CHARACTERS, start };
    streamText(cloud.feed, stream, signal);
  };

/** The arguments of a call grow. */
const writeFile =
  (start: number): Writer =>
  ({ cloud: { feed } }, chatId, signal) => {
    const message = feed.chats.addMessage(chatId, { msg_type: MessageType.Agent, msg_content: '' });
    const write = async () => {
      for (let index = 0; ; index += 1) {
        const content = text.slice(0, start + index * CHARACTERS);
        const tool_call = {
          tool_call_id: 'write',
          tool_call_name: 'Write',
          tool_type: ToolType.WriteFile,
          tool_call_status: ToolCallStatus.Start,
          tool_call_args: JSON.stringify({ file_path: 'tides.txt', content }).slice(0, -2),
        };
        feed.chunk({ ...message, tool_call, timestamp: feed.chats.now() }, index, false);
        await pause(1000 / RATE, signal);
      }
    };
    write().catch(() => {});
  };

const writeElsewhere: Writer = (service, _openChat, signal) => {
  for (let count = 0; count < ELSEWHERE; count += 1) {
    writeAnswer(SHORT)(service, service.addChat({}).chat_id, signal);
  }
};

const WRITERS = {
  nothing: () => {},
  short: writeAnswer(SHORT),
  long: writeAnswer(LONG),
  shortFile: writeFile(SHORT),
  longFile: writeFile(LONG_FILE),
  elsewhere: writeElsewhere,
} satisfies Record<string, Writer>;
type WriterName = keyof typeof WRITERS;

/** Opens a chat into which that is written, until what was there at the beginning has been drawn. */
async function openChat({ page, service }: ChatPage, writer: WriterName, signal: AbortSignal): Promise<void> {
  const question = { msg_type: MessageType.User, msg_content: 'Tell me about the tides' };
  const { chat_id: chatId } = service.addChat({ chat_status: ChatStatus.Generating }, [question]);
  await page.goto(new URL(`/chat?id=${chatId}`, page.url()).href);
  await page.getByText(question.msg_content).waitFor();
  WRITERS[writer](service, chatId, signal);
  await page.waitForTimeout(TYPING_TIME);
  // The panel that shows a step has measurements of its own.
  if (writer.endsWith('File')) await page.getByRole('button', { name: 'Close the workspace panel' }).click();
  // What waits for its turn holds its place as an empty element without a class.
  await page.waitForFunction(() => !document.querySelector('.message-section > div:not([class])'), undefined, {
    timeout: DRAWING_TIME,
  });
}

/** The tasks of the page's main thread while that is written. */
async function measureRound(place: ChatPage, writer: WriterName): Promise<readonly number[]> {
  const stopping = new AbortController();
  try {
    await openChat(place, writer, stopping.signal);
    return await tasksDuring(place.page, () => place.page.waitForTimeout(ROUND_TIME));
  } finally {
    stopping.abort();
  }
}

type Rounds = Readonly<Record<WriterName, readonly (readonly number[])[]>>;

async function measure(place: ChatPage): Promise<Rounds> {
  const names = Object.keys(WRITERS) as WriterName[];
  const rounds: { [Name in WriterName]?: (readonly number[])[] } = {};
  await measureRound(place, 'short');
  for (let count = 0; count < ROUNDS; count += 1) {
    for (const name of names) (rounds[name] ??= []).push(await measureRound(place, name));
  }
  return rounds as Rounds;
}

let measured: Promise<Rounds> | undefined;
const streaming = () => (measured ??= withChatPage(measure));

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const busyOf = (rounds: Rounds[WriterName]) => median(rounds.map(sum));

/** How many times the work of one is that of the other, without what the page does anyway. */
const compare = async (long: WriterName, short: WriterName) => {
  const { nothing, [long]: subject, [short]: anchor } = await streaming();
  return (busyOf(subject) - busyOf(nothing)) / (busyOf(anchor) - busyOf(nothing));
};

export const measurements: readonly Measurement[] = [
  {
    name: 'A chunk in the whole page at 200 KB, against one at 12 KB',
    goal: 1.3,
    unit: 'times',
    run: () => compare('long', 'short'),
  },
  {
    name: 'A chunk of a file of 1 MB that the agent writes, against one at 12 KB',
    goal: 3,
    unit: 'times',
    run: () => compare('longFile', 'shortFile'),
  },
  {
    name: `Time that the main thread works because ${ELSEWHERE} answers stream in other chats`,
    goal: 0.05,
    unit: 'share',
    run: async () => {
      const { nothing, elsewhere } = await streaming();
      return (busyOf(elsewhere) - busyOf(nothing)) / ROUND_TIME;
    },
  },
  {
    name: 'Time that the main thread of the whole page works while 200 KB grow',
    goal: 0.5,
    unit: 'share',
    run: async () => busyOf((await streaming()).long) / ROUND_TIME,
  },
  {
    name: 'Frames that the whole page loses while 200 KB grow, beyond those lost without',
    goal: 0.02,
    unit: 'share',
    run: async () => {
      const { nothing, long } = await streaming();
      return Math.max(0, lostFrames(long.flat()) - lostFrames(nothing.flat())) / framesOf(ROUNDS * ROUND_TIME);
    },
  },
  {
    name: 'Longest task of the whole page while an answer grows',
    goal: 6,
    unit: 'frames',
    run: async () => {
      const { short, long } = await streaming();
      return framesOf(Math.max(...short.flat(), ...long.flat()));
    },
  },
];
