import { readFileSync } from 'node:fs';
import type { Page } from 'playwright';
import { withChatPage } from './chat-page.ts';
import { median, type Measurement } from './measurement.ts';

const FRAME = 1000 / 60;
const ROUNDS = 3;
const KEYS = 40;
const PAUSE_MS = 70;
const RATE = 50;
const CHARACTERS = 14;

const sample = `${readFileSync('service/agent/samples/long-answer.en.md', 'utf8')}\n\n`;
const STREAMED = Math.ceil((KEYS * PAUSE_MS * RATE * 1.5) / 1000) * CHARACTERS;

declare const keyTimes: number[];

/** Notes for each key how long it takes until the frame with its character has been drawn. */
function watchKeys() {
  const times: number[] = [];
  Object.assign(globalThis, { keyTimes: times });
  addEventListener(
    'keydown',
    ({ timeStamp }) => {
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => times.push(performance.now() - timeStamp);
        port2.postMessage(0);
      });
    },
    true,
  );
}

/** Milliseconds from each key to its character on the screen. */
async function typeText(page: Page): Promise<number[]> {
  const box = page.getByRole('textbox');
  await box.fill('');
  await page.evaluate(() => void (keyTimes.length = 0));
  for (let key = 0; key < KEYS; key += 1) {
    await page.keyboard.press(key % 6 === 5 ? 'Space' : 'a');
    // Keys fall anywhere between two frames.
    await page.waitForTimeout(PAUSE_MS + Math.random() * FRAME);
  }
  const typed = (await box.textContent())?.length;
  if (typed !== KEYS) throw new Error(`Of ${KEYS} keys ${typed} are in the box`);
  return page.evaluate(() => keyTimes);
}

interface Typing {
  readonly idle: number[];
  readonly streaming: number[];
}

const measureTyping = (): Promise<Typing> =>
  withChatPage(async ({ page, service }) => {
    const { chat_id: chatId } = service.addChat({ chat_title: 'Tides' }, [{ msg_type: 2, msg_content: 'Tides?' }]);
    await page.addInitScript(watchKeys);
    await page.goto(new URL(`/chat?id=${chatId}`, page.url()).href);
    await page.getByText('Tides?').waitFor();
    const times: Typing = { idle: [], streaming: [] };
    for (let round = 0; round < ROUNDS; round += 1) {
      for (const start of [12_000, 200_000]) {
        times.idle.push(...(await typeText(page)));
        const text = sample.repeat(Math.ceil((start + STREAMED) / sample.length)).slice(0, start + STREAMED);
        const { ended } = service.stream({ chat_id: chatId, text, rate: RATE, characters: CHARACTERS, start });
        // What has come at once is typed out after two seconds.
        await page.waitForTimeout(2500);
        times.streaming.push(...(await typeText(page)));
        await ended;
        await page.waitForTimeout(1500);
      }
    }
    return times;
  });

let measured: Promise<Typing> | undefined;
const typing = () => (measured ??= measureTyping());

const late = (times: readonly number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length * 0.95)] ?? 0;

export const measurements: readonly Measurement[] = [
  {
    name: 'How much later a typed key is on screen while an answer streams',
    goal: 1,
    unit: 'frames',
    run: async () => {
      const { idle, streaming } = await typing();
      return Math.max(0, median(streaming) - median(idle)) / FRAME;
    },
  },
  {
    name: 'The same for the slowest key of twenty',
    goal: 2,
    unit: 'frames',
    run: async () => {
      const { idle, streaming } = await typing();
      return Math.max(0, late(streaming) - late(idle)) / FRAME;
    },
  },
];
