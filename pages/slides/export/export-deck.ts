import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi, PptExportType } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { slidesActions } from '#pages/core/store/slices/slides-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Asks for a slide deck as a file. The service pushes the finished file, sometimes before it has answered. */
export async function exportDeck(chat_id: number, website_id: number, file_type: PptExportType): Promise<void> {
  const isPptx = file_type === PptExportType.PPTX;
  const setLoading = isPptx ? slidesActions.setPptExportLoading : slidesActions.setPptExportPdfLoading;
  appStore.dispatch(setLoading(true));
  toast.loading(t(isPptx ? 'ppt_export_loading' : 'pdf_export_loading'));
  const answer = await chatApi
    .exportPpt({ chat_id, website_id, file_type }, { showToast: false })
    .catch((error: unknown) => {
      console.error('Failed to export slides:', error);
      return undefined;
    });
  if (answer && isAccepted(answer)) return;
  appStore.dispatch(setLoading(false));
  toast.error(answer?.base_resp?.status_msg || t('ppt_export_failed'));
}
