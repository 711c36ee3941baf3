import { readFileSync } from 'node:fs';
import type { CDPSession, Page } from 'playwright';
import { ChatStatus, MessageType } from '#contract/records/codes.ts';
import { type ChatPage, withChatPage } from './chat-page.ts';
import { median, type Measurement } from './measurement.ts';

const FRAME = 1000 / 60;
/** Two of each kind make the ten seconds. */
const ROUNDS = 2;
const ROUND_TIME = 5000;
const KEY_PAUSE = 120;
/** Chunks a second, and characters of each. */
const RATE = 50;
const CHARACTERS = 14;
/** By then everything that was there at the beginning has been typed. */
const TYPING_TIME = 5000;
const SIZES = { none: 0, short: 12_000, long: 200_000 };
type Size = keyof typeof SIZES;

const sample = readFileSync('service/agent/samples/long-answer.en.md', 'utf8');
const answer = Array(Math.ceil(SIZES.long / sample.length) + 4)
  .fill(sample)
  .join('\n\n');

interface Round {
  /** Milliseconds that the main thread of the page computed. */
  readonly busy: number;
  readonly frames: readonly number[];
  /** Milliseconds from a key to the frame that shows it. */
  readonly keys: readonly number[];
}

async function busyTime(session: CDPSession): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0);
}

/** Opens a chat in which an answer streams, with so much of it typed already. */
async function openStreamingChat({ page, service }: ChatPage, size: Size): Promise<void> {
  const question = { msg_type: MessageType.User, msg_content: 'Tell me about the tides' };
  const { chat_id } = service.addChat({ chat_status: ChatStatus.Generating }, [question]);
  await page.goto(new URL(`/chat?id=${chat_id}`, page.url()).href);
  await page.getByText(question.msg_content).waitFor();
  const length = SIZES[size] + (CHARACTERS * RATE * (TYPING_TIME + 2 * ROUND_TIME)) / 1000;
  const text = answer.slice(0, length);
  if (size !== 'none') service.stream({ chat_id, text, rate: RATE, characters: CHARACTERS, start: SIZES[size] });
  await page.waitForTimeout(TYPING_TIME);
}

/** Notes the frames, and how long each key waits for its own. */
function watchFrames() {
  const seen = { frames: [] as number[], keys: [] as number[] };
  let last = performance.now();
  const count = (now: number) => {
    seen.frames.push(now - last);
    last = now;
    requestAnimationFrame(count);
  };
  requestAnimationFrame(count);
  let pressed = 0;
  addEventListener('keydown', (event) => (pressed = event.timeStamp), { capture: true });
  addEventListener('input', () => requestAnimationFrame(() => seen.keys.push(performance.now() - pressed)), {
    capture: true,
  });
  Object.assign(globalThis, { seen });
}

async function measureRound(place: ChatPage, session: CDPSession, size: Size): Promise<Round> {
  const { page } = place;
  await openStreamingChat(place, size);
  await page.getByRole('textbox').click();
  await page.evaluate(watchFrames);
  const before = await busyTime(session);
  await typeFor(page, ROUND_TIME);
  const busy = (await busyTime(session)) - before;
  const seen = await page.evaluate(() => (globalThis as unknown as { seen: Omit<Round, 'busy'> }).seen);
  return { busy, ...seen };
}

async function typeFor(page: Page, duration: number): Promise<void> {
  const end = performance.now() + duration;
  while (performance.now() < end) {
    await page.keyboard.press('a');
    await page.waitForTimeout(KEY_PAUSE);
  }
}

async function measure(place: ChatPage): Promise<Readonly<Record<Size, readonly Round[]>>> {
  const session = await place.page.context().newCDPSession(place.page);
  // What other programs of the machine take does not count.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const rounds: Record<Size, Round[]> = { none: [], short: [], long: [] };
  await measureRound(place, session, 'short');
  for (let count = 0; count < ROUNDS; count += 1) {
    for (const size of ['none', 'short', 'long'] as const) {
      rounds[size].push(await measureRound(place, session, size));
    }
  }
  return rounds;
}

let measured: ReturnType<typeof measure> | undefined;
const streaming = () => (measured ??= withChatPage(measure));

const busyOf = (rounds: readonly Round[]) => median(rounds.map(({ busy }) => busy));
const framesOf = (rounds: readonly Round[]) => rounds.flatMap(({ frames }) => frames);
const lostShare = (frames: readonly number[]) =>
  Math.max(0, 1 - (frames.length * FRAME) / frames.reduce((sum, time) => sum + time, 0));
/** The wait that so large a share of the keys does not exceed. */
const waitOf = (rounds: readonly Round[], share: number) => {
  const waits = rounds.flatMap(({ keys }) => keys).toSorted((a, b) => a - b);
  return waits[Math.min(waits.length - 1, Math.floor(waits.length * share))] ?? 0;
};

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
      return Math.max(0, lostShare(framesOf(long)) - lostShare(framesOf(none)));
    },
  },
  ...(
    [
      ['half of the keys', 0.5, 1],
      ['95 % of the keys', 0.95, 2],
    ] as const
  ).map(([keys, share, goal]): Measurement => ({
    name: `How much later ${keys} are on screen while an answer streams`,
    goal,
    unit: 'frames',
    run: async () => {
      const { none, long } = await streaming();
      return Math.max(0, waitOf(long, share) - waitOf(none, share)) / FRAME;
    },
  })),
];
