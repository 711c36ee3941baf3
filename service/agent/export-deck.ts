import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { AgentNotifyType } from '#contract/records/agent-event.ts';
import type { Cloud } from '../server/cloud.ts';

const PDF = 3;

/** The file comes by a notice. It is always the same one: nothing here can draw a page. */
export async function exportDeck({ feed, objects, storageOrigin }: Cloud, chatId: number, fileType: number) {
  let result: object = { error: 'The development service makes PDF files only' };
  if (fileType === PDF) {
    const name = `exports/${randomUUID()}.pdf`;
    objects.put(name, await readFile(new URL('samples/media/guide.pdf', import.meta.url)), 'application/pdf');
    result = { pdf_output_path: `${storageOrigin()}/${name}` };
  }
  feed.notify(chatId, { type: AgentNotifyType.PPTExport, message: JSON.stringify(result) });
}
