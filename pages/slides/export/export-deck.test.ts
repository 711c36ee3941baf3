import { expect, onTestFinished, test, vi } from 'vitest';
import { showExportResult } from '#pages/chat/events/slide-results.ts';
import { PptExportType } from '#pages/core/api/chat.ts';
import { toast } from '#pages/core/toast.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { exportDeck } from './export-deck.ts';

test('an export that ends before the service has answered its request is over, and the user hears how', async () => {
  const { service } = await openSessionPage();
  onTestFinished(() => service.close());
  const told: string[] = [];
  for (const kind of ['loading', 'success', 'error'] as const)
    vi.spyOn(toast, kind).mockImplementation(() => void told.push(kind));
  vi.spyOn(toast, 'clear').mockImplementation(() => {});
  const { chat_id: chatId } = service.addChat({}, []);
  const { website_id: websiteId } = service.cloud.sites.add(chatId, {});

  const answer = service.hold('export_ppt');
  const asked = exportDeck(chatId, websiteId, PptExportType.PDF);
  await answer.arrived;
  await showExportResult('{"error":"The deck is empty"}');
  answer.letGo();
  await asked;
  expect(told).toEqual(['loading', 'error']);
});
