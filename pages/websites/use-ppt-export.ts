import type { ChatWebsite } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi, PptExportType } from '#pages/core/api/chat.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { slidesActions } from '#pages/core/store/slices/slides-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { slideFilesOf } from './slide-files.ts';

interface DeckToExport {
  readonly isDeployUrl: boolean;
  readonly currentWebsite: ChatWebsite | null;
  readonly currentChatId: number | null;
}

/** A website that is a slide deck: its slides, and its ways into a file. The service pushes the finished file. */
export function usePptExport({ isDeployUrl, currentWebsite, currentChatId }: DeckToExport) {
  const dispatch = useAppDispatch();
  const isPPTV2 = isDeployUrl && currentWebsite?.project_type === 'webPPT' && Boolean(currentChatId);

  const startExport = async (file_type: PptExportType) => {
    const website_id = currentWebsite?.website_id;
    if (!currentChatId || !website_id) return;
    const answer = await chatApi
      .exportPpt({ chat_id: currentChatId, website_id, file_type }, { showToast: false })
      .catch((error: unknown) => {
        console.error('Failed to export slides:', error);
        return undefined;
      });
    if (!answer || !isAccepted(answer)) {
      toast.error(answer?.base_resp?.status_msg || t('ppt_export_failed'));
      return;
    }
    const isPptx = file_type === PptExportType.PPTX;
    dispatch(isPptx ? slidesActions.setPptExportLoading(true) : slidesActions.setPptExportPdfLoading(true));
    toast.loading(t(isPptx ? 'ppt_export_loading' : 'pdf_export_loading'));
  };

  return {
    isPPTV2,
    pptSlidesPath: isPPTV2 ? slideFilesOf(currentWebsite) : [],
    handleExportPPT: () => startExport(PptExportType.PPTX),
    handlePptExportPdf: () => startExport(PptExportType.PDF),
  };
}
