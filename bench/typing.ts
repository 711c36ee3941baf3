import { readFileSync } from 'node:fs';
import type { Page } from 'playwright';
import { MessageType } from '#contract/records/message.ts';
import { withChatPage } from './chat-page.ts';
import { median, type Measurement } from './measurement.ts';

const FRAME = 1000 / 60;
const ROUNDS = 3;
const KEYS = 40;
const PAUSE_MS = 70;
const RATE = 50;
const CHARACTERS = 14;

const sample = `${readFileSync('service/agent/samples/long-answer.en.md', 'utf8')}\n\n`;
/** Enough to stream longer than the keys take. */
const STREAMED = 10 * RATE * CHARACTERS;

/** From a key until the frame with its character has been drawn, in milliseconds of the page's clock. */
type Wait = readonly [pressed: number, shown: number];

declare const keyWaits: Wait[];

export function watchKeys() {
  const waits: Wait[] = [];
  Object.assign(globalThis, { keyWaits: waits });
  addEventListener(
    'keydown',
    ({ timeStamp }) => {
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => waits.push([timeStamp, performance.now()]);
        port2.postMessage(0);
      });
    },
    true,
  );
}

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds: start, duration, and processor time within it. */
  readonly ts: number;
  readonly dur?: number;
  readonly tdur?: number;
}

const MARK = 'typing begins';

/** How much the page's main thread worked during each wait: what a key waits for if nothing else runs on the machine. */
function workDuring(waits: readonly Wait[], markedAt: number, trace: readonly TraceEvent[]): number[] {
  const mark = trace.find(({ name }) => name === MARK);
  if (!mark) throw new Error('The trace has no beginning');
  const tasks = trace.filter(
    ({ name, pid, tid }) => name === 'ThreadControllerImpl::RunTask' && pid === mark.pid && tid === mark.tid,
  );
  return waits.map(([pressed, shown]) => {
    const [from, to] = [pressed, shown].map((time) => mark.ts + (time - markedAt) * 1000) as [number, number];
    return tasks.reduce((sum, { ts, dur = 0, tdur = 0 }) => {
      const overlap = Math.min(to, ts + dur) - Math.max(from, ts);
      return overlap > 0 ? sum + (tdur * overlap) / dur / 1000 : sum;
    }, 0);
  });
}

/** Milliseconds of work between each key and its character on the screen. */
export async function typeText(page: Page, box = page.getByRole('textbox')): Promise<number[]> {
  await box.fill('');
  const browser = page.context().browser();
  await browser?.startTracing(page, { categories: ['toplevel', 'blink.user_timing'] });
  const markedAt = await page.evaluate((name) => {
    keyWaits.length = 0;
    return performance.mark(name).startTime;
  }, MARK);
  for (let key = 0; key < KEYS; key += 1) {
    await page.keyboard.press(key % 6 === 5 ? 'Space' : 'a');
    // Keys fall anywhere between two frames.
    await page.waitForTimeout(PAUSE_MS + Math.random() * FRAME);
  }
  const typed = (await box.textContent())?.length;
  if (typed !== KEYS) throw new Error(`Of ${KEYS} keys ${typed} are in the box`);
  const waits = await page.evaluate(() => keyWaits);
  const trace = JSON.parse(String(await browser?.stopTracing())) as { traceEvents: TraceEvent[] };
  return workDuring(waits, markedAt, trace.traceEvents);
}

/** What `typeText` answers, again and again: while the page rests, and while it is busy. */
export interface Typing {
  readonly idle: number[];
  readonly busy: number[];
}

const late = (times: readonly number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length * 0.95)] ?? 0;

/** How much later a typed key is on the screen while the page is busy. */
export function typingMeasurements(occasion: string, measure: () => Promise<Typing>): readonly Measurement[] {
  let measured: Promise<Typing> | undefined;
  const delay = async (typical: (times: readonly number[]) => number) => {
    const { idle, busy } = await (measured ??= measure());
    return Math.max(0, typical(busy) - median(idle)) / FRAME;
  };
  const name = `How much later a typed key is on screen ${occasion}`;
  return [
    { name, goal: 0.5, unit: 'frames', run: () => delay(median) },
    { name: `${name}, in 95 % of the cases`, goal: 1.5, unit: 'frames', run: () => delay(late) },
  ];
}

const measureTyping = (): Promise<Typing> =>
  withChatPage(async ({ page, service }) => {
    const question = { msg_type: MessageType.User, msg_content: 'When is high tide?' };
    const { chat_id: chatId } = service.addChat({ chat_title: 'Tides' }, [question]);
    await page.addInitScript(watchKeys);
    await page.goto(new URL(`/chat?id=${chatId}`, page.url()).href);
    await page.getByText(question.msg_content).waitFor();
    const times: Typing = { idle: [], busy: [] };
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const start of [12_000, 200_000]) {
        times.idle.push(...(await typeText(page)));
        const text = sample.repeat(Math.ceil((start + STREAMED) / sample.length)).slice(0, start + STREAMED);
        const { ended } = service.stream({ chat_id: chatId, text, rate: RATE, characters: CHARACTERS, start });
        // What has come at once is typed out after two seconds.
        await page.waitForTimeout(2500);
        times.busy.push(...(await typeText(page)));
        await ended;
        await page.waitForTimeout(1500);
      }
    }
    return times;
  });

export const measurements = typingMeasurements('while an answer streams', measureTyping);
