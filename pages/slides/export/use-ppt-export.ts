import type { ChatWebsite } from '#contract/records/chat.ts';
import { PptExportType } from '#pages/core/api/chat.ts';
import { exportDeck } from './export-deck.ts';
import { slideFilesOf } from './slide-files.ts';

interface DeckToExport {
  readonly isDeployUrl: boolean;
  readonly currentWebsite: ChatWebsite | null;
  readonly currentChatId: number | null;
}

/** A website that is a slide deck: its slides, and its ways into a file. */
export function usePptExport({ isDeployUrl, currentWebsite, currentChatId }: DeckToExport) {
  const isPPTV2 = isDeployUrl && currentWebsite?.project_type === 'webPPT' && Boolean(currentChatId);

  const startExport = async (type: PptExportType) => {
    const websiteId = currentWebsite?.website_id;
    if (currentChatId && websiteId) await exportDeck(currentChatId, websiteId, type);
  };

  return {
    isPPTV2,
    pptSlidesPath: isPPTV2 ? slideFilesOf(currentWebsite) : [],
    handleExportPPT: () => startExport(PptExportType.PPTX),
    handlePptExportPdf: () => startExport(PptExportType.PDF),
  };
}
