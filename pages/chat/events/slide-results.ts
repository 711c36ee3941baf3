import { slidesActions } from '#pages/core/store/slices/slides-slice.ts';
import { t } from '#pages/base/translate.ts';
import { downloadByUrl } from '#pages/core/files/download.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';

interface ExportResult {
  readonly pptx_output_path?: string;
  readonly pdf_output_path?: string;
  readonly error?: string;
}

/** The end of an export that this page has asked for: its files are downloaded. */
export async function showExportResult(message: string | undefined): Promise<void> {
  const { pptExportLoading, pptExportPdfLoading } = appStore.getState().slides;
  if (!pptExportLoading && !pptExportPdfLoading) return;
  if (pptExportLoading) appStore.dispatch(slidesActions.setPptExportLoading(false));
  if (pptExportPdfLoading) appStore.dispatch(slidesActions.setPptExportPdfLoading(false));
  toast.clear();

  const result = parse(message);
  if (!result) return toast.error(t('export_failed'));
  if (result.error) return toast.error(`${t('export_failed')}: ${result.error}`);
  const downloads: Promise<void>[] = [];
  if (result.pptx_output_path) {
    toast.success(t('ppt_export_downloading'));
    downloads.push(downloadByUrl(result.pptx_output_path, 'presentation.pptx'));
  }
  if (result.pdf_output_path) {
    toast.success(t('pdf_export_downloading'));
    downloads.push(downloadByUrl(result.pdf_output_path, 'presentation.pdf'));
  }
  await Promise.all(downloads);
}

function parse(message: string | undefined): ExportResult | undefined {
  if (!message) return undefined;
  try {
    return (JSON.parse(message) as ExportResult | null) ?? undefined;
  } catch (error) {
    console.error('Failed to parse export file paths:', error);
    return undefined;
  }
}
