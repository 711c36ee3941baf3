import { readFileSync } from 'node:fs';
import { ChatStatus } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { streamText } from '#service/agent/stream-text.ts';
import { type ChatPage, withChatPage } from './chat-page.ts';
import { median, type Measurement } from './measurement.ts';

const FRAME = 1000 / 60;
const ROUNDS = 3;
/** Chunks a second, and characters of each. */
const RATE = 50;
const CHARACTERS = 14;
/** By then everything that was there at the beginning has been typed. */
const TYPING_TIME = 10_000;
/** Enough for a busy machine to draw it as well. */
const DRAWING_TIME = 30_000;
const SIZES = { none: 0, short: 12_000, long: 200_000 };
type Size = keyof typeof SIZES;

const sample = `${readFileSync('service/agent/samples/long-answer.en.md', 'utf8')}\n\n`;
/** The time in which the sample comes twice: so the same is drawn in each round, wherever it begins. */
const ROUND_TIME = (2 * sample.length * 1000) / (RATE * CHARACTERS);
const lengthOf = (size: Size) =>
  SIZES[size] + (CHARACTERS * RATE * (TYPING_TIME + DRAWING_TIME + 2 * ROUND_TIME)) / 1000;
const answer = sample.repeat(Math.ceil(lengthOf('long') / sample.length));

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds of processor time. */
  readonly tdur?: number;
}

const MARK = 'round begins';

/** Opens a chat in which an answer streams, with so much of it typed already. */
async function openStreamingChat({ page, service }: ChatPage, size: Size, signal: AbortSignal): Promise<void> {
  const question = { msg_type: MessageType.User, msg_content: 'Tell me about the tides' };
  const { chat_id } = service.addChat({ chat_status: ChatStatus.Generating }, [question]);
  await page.goto(new URL(`/chat?id=${chat_id}`, page.url()).href);
  await page.getByText(question.msg_content).waitFor();
  const text = answer.slice(0, lengthOf(size));
  const stream = { chat_id, text, rate: RATE, characters: CHARACTERS, start: SIZES[size] };
  if (size !== 'none') streamText(service.cloud.feed, stream, signal);
  await page.waitForTimeout(TYPING_TIME);
  // What waits for its turn holds its place as an empty element without a class.
  await page.waitForFunction(() => !document.querySelector('.trelvo-markdown > div:not([class])'), undefined, {
    timeout: DRAWING_TIME,
  });
}

/**
 * The milliseconds that each task of the page's main thread computed. What other programs of the machine take does not
 * count: a frame is lost when a task alone is longer.
 */
async function measureRound(place: ChatPage, size: Size): Promise<readonly number[]> {
  const { page } = place;
  const stopping = new AbortController();
  await openStreamingChat(place, size, stopping.signal);
  // What the page before has left behind is not this one's work.
  await page.requestGC();
  const browser = page.context().browser();
  await browser?.startTracing(page, { categories: ['toplevel', 'blink.user_timing'] });
  await page.evaluate((name) => void performance.mark(name), MARK);
  await page.waitForTimeout(ROUND_TIME);
  // The page hears of every chat: what goes on in this one would count in the next round.
  stopping.abort();
  const { traceEvents } = JSON.parse(String(await browser?.stopTracing())) as { traceEvents: readonly TraceEvent[] };
  const mark = traceEvents.find(({ name }) => name === MARK);
  return traceEvents
    .filter(({ name, pid, tid }) => name.endsWith('RunTask') && pid === mark?.pid && tid === mark.tid)
    .map(({ tdur = 0 }) => tdur / 1000);
}

type Rounds = Readonly<Record<Size, readonly (readonly number[])[]>>;

async function measure(place: ChatPage): Promise<Rounds> {
  const rounds: Record<Size, (readonly number[])[]> = { none: [], short: [], long: [] };
  await measureRound(place, 'short');
  for (let count = 0; count < ROUNDS; count += 1) {
    for (const size of ['none', 'short', 'long'] as const) rounds[size].push(await measureRound(place, size));
  }
  return rounds;
}

let measured: Promise<Rounds> | undefined;
const streaming = () => (measured ??= withChatPage(measure));

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const busyOf = (rounds: Rounds[Size]) => median(rounds.map(sum));
const lostFrames = (rounds: Rounds[Size]) => sum(rounds.flat().map((time) => Math.floor(time / FRAME)));

export const measurements: readonly Measurement[] = [
  {
    name: 'A chunk in the whole page at 200 KB, against one at 12 KB',
    goal: 1.3,
    unit: 'times',
    run: async () => {
      const { none, short, long } = await streaming();
      return (busyOf(long) - busyOf(none)) / (busyOf(short) - busyOf(none));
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
      const { none, long } = await streaming();
      return Math.max(0, lostFrames(long) - lostFrames(none)) / ((ROUNDS * ROUND_TIME) / FRAME);
    },
  },
  {
    name: 'Longest task of the whole page while an answer grows',
    goal: 6,
    unit: 'frames',
    run: async () => {
      const { short, long } = await streaming();
      return Math.max(...short.flat(), ...long.flat()) / FRAME;
    },
  },
];
