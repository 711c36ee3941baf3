import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { DocumentPageMessage } from '#contract/frames/document-page.ts';
import { getLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { SafeIframe } from '#pages/ui/SafeIframe.tsx';
import { useThemeMode } from '#pages/ui/use-theme-mode.ts';
import { FileTooLarge, LARGEST_DOCUMENT } from '../fetch-file.ts';
import { FileLoading } from '../FileLoading.tsx';
import { FileNotice } from '../FileNotice.tsx';
import { useFileBlobUrl } from '../use-file-blob-url.ts';
import type { FileViewerProps } from '../viewer-props.ts';
import styles from './DocumentFrame.module.css';

interface DocumentFrameProps extends FileViewerProps {
  /** The address of the page that shows the document, up to that of the document. */
  readonly viewerPath: string;
  readonly most?: number;
}

export const PdfViewer = ({ file }: FileViewerProps) => (
  <DocumentFrame file={file} viewerPath="/pdf/web/viewer.html?file=" />
);

export const DocxViewer = ({ file }: FileViewerProps) => (
  <DocumentFrame file={file} viewerPath="/docx/index.html?url=" most={LARGEST_DOCUMENT} />
);

/** Shows a document by a page of ours that holds no bridge and runs no script of the document. */
function DocumentFrame({ file, viewerPath, most }: DocumentFrameProps) {
  const { blobUrl, error, refetch } = useFileBlobUrl({ fileUrl: file.file_url, most });
  const { isDark } = useThemeMode();
  const frame = useRef<HTMLIFrameElement>(null);
  const [unreadable, setUnreadable] = useState<string>();

  const hear = useEffectEvent(({ source, data }: MessageEvent<DocumentPageMessage>) => {
    if (!frame.current || source !== frame.current.contentWindow) return;
    if (data.type === 'document:open-link') openUrl(data.url);
    else if (data.type === 'document:failed') setUnreadable(blobUrl);
  });
  useEffect(() => {
    const listener = (event: MessageEvent) => hear(event);
    addEventListener('message', listener);
    return () => removeEventListener('message', listener);
  }, []);

  if (error instanceof FileTooLarge) return <FileNotice file={file} text={t('file_too_large')} />;
  if (error) return <FileNotice file={file} text={t('file_load_failed')} detail={error.message} onRetry={refetch} />;
  if (!blobUrl) return <FileLoading />;
  if (unreadable === blobUrl) return <FileNotice file={file} text={t('file_unreadable')} onRetry={refetch} />;
  return (
    <SafeIframe
      ref={frame}
      title={file.file_name}
      src={`${viewerPath}${blobUrl}#theme=${isDark ? 'dark' : 'light'}&language=${getLanguage()}`}
      // The page reads the document from an address that only its own origin can open.
      sandbox="allow-scripts allow-same-origin"
      enableLinkInterceptor={false}
      className={styles.frame}
    />
  );
}
