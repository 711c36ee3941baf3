import { Fragment, useEffect, useState } from 'react';
import { t, type TextKey } from '#pages/base/translate.ts';
import { ZoomInIcon, ZoomOutIcon } from '#pages/icons/viewer-icons.tsx';
import { UnderlineTabs } from '#pages/ui/tabs/UnderlineTabs.tsx';
import { fetchFile, FileTooLarge, LARGEST_DOCUMENT } from '../fetch-file.ts';
import { FileLoading } from '../FileLoading.tsx';
import { FileNotice } from '../FileNotice.tsx';
import type { FileViewerProps } from '../viewer-props.ts';
import { Book } from './book.ts';
import type { SheetInfo } from './book-messages.ts';
import styles from './ExcelViewer.module.css';
import { SheetGrid } from './SheetGrid.tsx';

type OpenedBook =
  | { readonly book: Book; readonly sheets: readonly SheetInfo[]; readonly problem?: undefined }
  | { readonly problem: TextKey };

/** A spreadsheet, as spreadsheet programs show it. */
export default function ExcelViewer({ file }: FileViewerProps) {
  const [attempt, setAttempt] = useState(0);
  const opened = useBook(file.file_url, attempt);
  const [active, setActive] = useState('0');
  const [zoom, setZoom] = useState(100);

  if (!opened) return <FileLoading />;
  if (opened.problem) {
    const retry = opened.problem === 'sheet_failed' ? () => setAttempt(attempt + 1) : undefined;
    return <FileNotice file={file} text={t(opened.problem)} onRetry={retry} />;
  }
  const { book, sheets } = opened;
  const draw = (sheet: SheetInfo, index: number) =>
    sheet.hasDrawings && !sheet.rowCount ? (
      <FileNotice key={index} file={file} text={t('sheet_drawings')} />
    ) : (
      <Fragment key={index}>
        <SheetGrid book={book} index={index} sheet={sheet} zoom={zoom} />
        {sheet.hasDrawings && <p className={styles.drawings}>{t('sheet_drawings')}</p>}
      </Fragment>
    );
  const [first] = sheets;
  return (
    <div className={styles.book}>
      {first && sheets.length === 1 && draw(first, 0)}
      {sheets.length > 1 && (
        <UnderlineTabs
          items={sheets.map((sheet, index) => ({ key: `${index}`, label: sheet.name, children: draw(sheet, index) }))}
          activeKey={sheets[Number(active)] ? active : '0'}
          onChange={setActive}
          wrapperClassName={styles.tabs}
          headerClassName={styles.names}
          headerItemClassName={styles.name}
          contentClassName={styles.content}
          panelClassName={styles.content}
        />
      )}
      <Zoom zoom={zoom} onChange={setZoom} />
    </div>
  );
}

const [SMALLEST, USUAL, LARGEST, STEP] = [50, 100, 200, 10];

function Zoom({ zoom, onChange }: { readonly zoom: number; readonly onChange: (zoom: number) => void }) {
  return (
    <div className={styles.zoom}>
      <button
        type="button"
        title={t('sheet_zoom_out')}
        disabled={zoom <= SMALLEST}
        onClick={() => onChange(Math.max(zoom - STEP, SMALLEST))}
      >
        <ZoomOutIcon size={16} />
      </button>
      <button type="button" title={t('sheet_zoom_reset')} disabled={zoom === USUAL} onClick={() => onChange(USUAL)}>
        {zoom}%
      </button>
      <button
        type="button"
        title={t('sheet_zoom_in')}
        disabled={zoom >= LARGEST}
        onClick={() => onChange(Math.min(zoom + STEP, LARGEST))}
      >
        <ZoomInIcon size={16} />
      </button>
    </div>
  );
}

function useBook(address: string, attempt: number): OpenedBook | undefined {
  const [opened, setOpened] = useState<OpenedBook>();
  useEffect(() => {
    const leaving = new AbortController();
    const book = new Book();
    // What has been written anew takes the place of the last sheets when it is there.
    setOpened((last) => (last?.problem ? undefined : last));
    const show = (outcome: OpenedBook) => {
      if (!leaving.signal.aborted) setOpened(outcome);
    };
    void openBook(book, address, leaving.signal).then(async (outcome) => {
      show(outcome);
      const sheets = outcome.problem ? undefined : await book.calculate();
      if (sheets) show({ book, sheets });
    });
    return () => {
      leaving.abort();
      book.close();
    };
  }, [address, attempt]);
  return opened;
}

async function openBook(book: Book, address: string, signal: AbortSignal): Promise<OpenedBook> {
  try {
    const content = await fetchFile(address, { signal, most: LARGEST_DOCUMENT });
    if (!content.size) return { problem: 'file_empty' };
    return { book, sheets: await book.open(await content.arrayBuffer(), await desktopAPI.getSystemLocale()) };
  } catch (error) {
    if (error instanceof FileTooLarge) return { problem: 'file_too_large' };
    if (!signal.aborted) console.error('Error parsing Excel file:', error);
    return { problem: /password|encryption/i.test(String(error)) ? 'file_protected' : 'sheet_failed' };
  }
}
