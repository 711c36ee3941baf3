import { t } from '#pages/base/translate.ts';
import { Icon } from '#pages/icons/Icon.tsx';
import { ZoomInIcon, ZoomOutIcon } from '#pages/icons/viewer-icons.tsx';
import type { PdfView } from './pdf-view.ts';

export function PdfZoom({ pdf }: { readonly pdf: PdfView }) {
  return (
    <div className="pdf-buttons">
      <button type="button" title={t('pdf_zoom_out')} onClick={() => pdf.zoomOut()}>
        <ZoomOutIcon />
      </button>
      <button type="button" title={t('pdf_zoom_in')} onClick={() => pdf.zoomIn()}>
        <ZoomInIcon />
      </button>
      <button type="button" title={t('pdf_page_width')} onClick={() => pdf.fitWidth()}>
        <Icon box={20} size={20} lines="M3 5v14M21 5v14M7 12h10M10 9l-3 3 3 3M14 9l3 3-3 3" />
      </button>
    </div>
  );
}
