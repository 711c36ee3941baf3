import { readFileSync } from 'node:fs';
import { withChatPage } from './chat-page.ts';
import { type Typing, typeText, typingMeasurements, watchKeys } from './typing.ts';

const ROUNDS = 3;
const INSTRUCTIONS = 'Quote the clause that you mean, and say what it costs.\n'.repeat(1000).slice(0, 50_000);
const sample = `${readFileSync('service/agent/samples/long-answer.en.md', 'utf8')}\n\n`;
const STREAM = { rate: 50, characters: 14, start: 12_000, text: sample.repeat(20).slice(0, 20_000) };

/** Writes to the agent that builds an expert, with long instructions in the form beside it. */
const measureTyping = (): Promise<Typing> =>
  withChatPage(async ({ page, service }) => {
    const setup = { name: 'Clerk', description: 'Reads contracts', instructions_text: INSTRUCTIONS };
    const { id, chat_id: chatId = 0 } = service.cloud.experts.create(setup);
    await page.addInitScript(watchKeys);
    const address = `/expert/draft?is_edit=true&expert_id=${id}&draft_chat_id=${chatId}`;
    await page.goto(new URL(address, page.url()).href);
    await page.getByText('50000 / 50000').waitFor();
    const box = page.locator('[contenteditable]').first();
    const times: Typing = { idle: [], busy: [] };
    for (let round = 0; round < ROUNDS; round += 1) {
      times.idle.push(...(await typeText(page, box)));
      const { ended } = service.stream({ chat_id: chatId, ...STREAM });
      // What has come at once is typed out after two seconds.
      await page.waitForTimeout(2500);
      times.busy.push(...(await typeText(page, box)));
      await ended;
      await page.waitForTimeout(1500);
    }
    return times;
  });

export const measurements = typingMeasurements(
  'while an expert is being built beside long instructions',
  measureTyping,
);
