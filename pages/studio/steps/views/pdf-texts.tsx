import clsx from 'clsx';
import { useEffect, useState } from 'react';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { t, tIn } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { FilePreviewTabs } from '../frame/FilePreviewTabs.tsx';
import { FileText } from '../frame/FileText.tsx';
import { FoldingCard } from '../frame/FoldingCard.tsx';
import { ResultTextView } from '../ResultTextView.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './pdf-texts.module.css';

const nameOf = (pdf: Fields) => baseName(textOf(pdf, 'pdf_path'));

/** What was read in each PDF. Those that are not read yet, or could not be read, show what was asked of them. */
export function PdfExtractionView({ data, language }: ToolCallViewProps) {
  const read = recordsOf(data.result.success_pdfs);
  const names = read.map(nameOf);
  const others = recordsOf(data.args.pdf_requests).filter((pdf) => !names.includes(nameOf(pdf)));
  return (
    <>
      {read.map((pdf, place) => (
        <ReadPdf key={place} pdf={pdf} />
      ))}
      {others.map((pdf, place) => (
        <UnreadPdf key={place} pdf={pdf} data={data} language={language} />
      ))}
    </>
  );
}

function ReadPdf({ pdf }: { readonly pdf: Fields }) {
  const text = textOf(pdf, 'key_info', 'raw_content');
  const title = (
    <span className={styles.name}>
      <span className={styles.badge}>PDF</span>
      <span className={styles.file}>{nameOf(pdf)}</span>
    </span>
  );
  return (
    <FoldingCard title={title} actions={<CopyButton text={text} />}>
      <FilePreviewTabs text={text} />
    </FoldingCard>
  );
}

const COPIED_TIME = 2000;

function CopyButton({ text }: { readonly text: string }) {
  const [isCopied, setIsCopied] = useState(false);
  useEffect(() => {
    if (!isCopied) return undefined;
    const timer = setTimeout(() => setIsCopied(false), COPIED_TIME);
    return () => clearTimeout(timer);
  }, [isCopied]);

  const copy = async () => {
    try {
      await navigator.clipboard.writeText(text);
      setIsCopied(true);
    } catch (error) {
      console.error('A text could not be copied:', error);
      toast.error(t('copy_failed'));
    }
  };
  return (
    <Button variant="grayOutline" onClick={() => void copy()}>
      {isCopied ? <span className={styles.copied}>{t('base_copy_success')}</span> : t('base_copy')}
    </Button>
  );
}

interface UnreadPdfProps extends Pick<ToolCallViewProps, 'data' | 'language'> {
  readonly pdf: Fields;
}

function UnreadPdf({ pdf, data, language }: UnreadPdfProps) {
  const isRunning = data.status === ToolCallStatus.Start;
  const prompt = textOf(pdf, 'prompt');
  return (
    <section className={clsx(styles.unread, isRunning && styles.running)}>
      <span className={styles.awaited} />
      <div className={styles.about}>
        <h3>{nameOf(pdf)}</h3>
        {prompt && <p className={styles.prompt}>{prompt}</p>}
        <p className={styles.state}>
          {isRunning && <span className={styles.dot} />}
          {isRunning ? tIn(language, 'processing') : data.resultText || tIn(language, 'pdf_not_read')}
        </p>
      </div>
    </section>
  );
}

export function PdfTextView(props: ToolCallViewProps) {
  const { args, result } = props.data;
  const text = textOf(result, 'text');
  return text ? <FileText path={textOf(args, 'pdf_path')} text={text} /> : <ResultTextView {...props} />;
}
