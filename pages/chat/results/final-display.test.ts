import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MessageAttachment } from '#contract/records/message.ts';
import { FinalDisplayType, pickFinalReport, processDeployFile, processFileMessage } from './final-display.ts';

const FILES: Record<string, string> = {
  'https://files.example/link': 'Site https://trip.example/ \nreport: plan.md\nslides: deck.pptx\nlost: gone.md',
  'https://files.example/plan': '# Plan',
};
const attachment = (file_name: string, key: string, is_final_report = false): MessageAttachment => ({
  file: { file_name, file_url: `https://files.example/${key}`, is_final_report },
});
const plan = attachment('out/plan.md', 'plan', true);
const attachments = [
  attachment('deploy_url.txt', 'link'),
  plan,
  attachment('deck.pptx', 'deck'),
  attachment('gone.md', 'gone'),
];

beforeEach(() => {
  vi.stubGlobal(
    'fetch',
    async (address: string) => new Response(FILES[address], { status: address in FILES ? 200 : 404 }),
  );
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => vi.unstubAllGlobals());

test('a message with a published site shows the site, one with a report its text', async () => {
  const message = { msg_id: 1, msg_type: 3, msg_content: '', timestamp: 1 } as const;
  const site = await processFileMessage({ ...message, attachments }, pickFinalReport);
  expect(site).toMatchObject({ type: FinalDisplayType.DeployUrl, text: 'https://trip.example/', fileName: 'Website' });
  const report = await processFileMessage({ ...message, attachments: [plan] }, pickFinalReport);
  expect(report).toMatchObject({ type: FinalDisplayType.FinalReport, text: '# Plan' });
  expect(await processFileMessage(message, pickFinalReport)).toBeNull();
});

test('the link file names what else the display can switch to', async () => {
  const { list } = await processDeployFile('https://files.example/link', 'deploy_url', attachments);
  expect(list.map(({ file_name, text }) => [file_name, text])).toEqual([
    ['deploy_url', 'https://trip.example/'],
    ['deck.pptx', ''],
    ['plan.md', '# Plan'],
  ]);
});
