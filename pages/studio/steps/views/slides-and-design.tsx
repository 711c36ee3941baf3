import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { MessageMarkdown } from '#pages/content/markdown/MessageMarkdown.tsx';
import { FilePreviewTabs } from '../frame/FilePreviewTabs.tsx';
import { StepPicture } from '../frame/StepPicture.tsx';
import { ToolStatusBadge } from '../frame/ToolStatusBadge.tsx';
import { WebLink } from '../frame/WebLink.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './slides-and-design.module.css';

export function PptPromptView({ data: { args }, language }: ToolCallViewProps) {
  return (
    <>
      <h3 className={styles.heading}>{tIn(language, 'ppt_build_prompt_title')}</h3>
      <FilePreviewTabs text={textOf(args, 'ppt_build_prompt')} />
    </>
  );
}

export function PptExportView({ data: { args, result }, language }: ToolCallViewProps) {
  const address = textOf(result, 'ppt_html');
  const files = Array.isArray(args.ppt_html_files) ? args.ppt_html_files.map(String) : [];
  return (
    <div className={styles.text}>
      {address && (
        <>
          <h3 className={styles.heading}>{tIn(language, 'ppt_website_url')}</h3>
          <p>
            <WebLink to={address}>{address}</WebLink>
          </p>
        </>
      )}
      {files.length > 0 && (
        <>
          <h3 className={styles.heading}>{tIn(language, 'ppt_html_files')}</h3>
          <ul>
            {files.map((file, place) => (
              <li key={place}>{file}</li>
            ))}
          </ul>
        </>
      )}
    </div>
  );
}

export function StyleGuideView({ data: { args, result, resultText } }: ToolCallViewProps) {
  return <FilePreviewTabs text={resultText || textOf(result, 'content') || textOf(args, 'style')} />;
}

export function DesignSpecView({ data: { args, result, resultText } }: ToolCallViewProps) {
  const design = resultText || textOf(result, 'design_specification', 'content');
  return <FilePreviewTabs text={design || textOf(args, 'user_requirement')} />;
}

export function TaskPromptView({ data: { args } }: ToolCallViewProps) {
  return <FilePreviewTabs text={textOf(args, 'task_prompt')} />;
}

/** A deck whose slides are made one after the other. */
export function PptBatchView({ data: { args, result, status }, language }: ToolCallViewProps) {
  const slides = recordsOf(args.slides);
  const made = recordsOf(result.slides);
  const count = (isGood: boolean) => made.filter(({ success }) => success === isGood).length;
  const counts = [
    ['ppt_batch_total', slides.length],
    ['ppt_batch_completed', made.length],
    ['ppt_batch_success', count(true)],
    ['ppt_batch_failed', count(false)],
  ] as const;
  return (
    <>
      <div className={styles.counts}>
        {counts.map(
          ([key, number]) =>
            (number > 0 || key !== 'ppt_batch_failed') && (
              <span key={key}>
                {tIn(language, key)}: {number}
              </span>
            ),
        )}
        <strong>
          {tIn(language, status === ToolCallStatus.Finished ? 'ppt_batch_finished' : 'ppt_batch_generating')}
        </strong>
      </div>
      {slides.map((slide, place) => (
        <Slide
          key={place}
          number={place + 1}
          slide={slide}
          made={made[place]}
          isRunning={status === ToolCallStatus.Start}
          language={language}
        />
      ))}
    </>
  );
}

interface SlideProps extends Pick<ToolCallViewProps, 'language'> {
  readonly number: number;
  readonly slide: Fields;
  /** Nothing as long as it is being made, or if nobody came to it. */
  readonly made?: Fields;
  readonly isRunning: boolean;
}

function Slide({ number, slide, made, isRunning, language }: SlideProps) {
  const name = `${tIn(language, 'ppt_batch_slide')} ${number}`;
  const preview = made?.success === true && webAddress(made.preview_url);
  const state = !made && isRunning ? 'processing' : made?.success ? 'success' : 'error';
  const error = made && !made.success && textOf(made, 'error_message');
  return (
    <section className={styles.slide}>
      {preview && (
        <div className={styles.preview}>
          <StepPicture address={preview} alt={name} width={768} className={styles.picture} />
        </div>
      )}
      <div className={styles.about}>
        <h3 className={styles.heading}>
          {name} <ToolStatusBadge status={state} />
        </h3>
        {error && (
          <p className={styles.error}>
            {tIn(language, 'ppt_batch_error')}: {error}
          </p>
        )}
        <MessageMarkdown isForeign className={styles.prompt}>
          {shorten(textOf(slide, 'prompt'), preview ? 150 : 300)}
        </MessageMarkdown>
        <p className={styles.path}>
          {tIn(language, 'ppt_batch_output_path')}: <code>{textOf(slide, 'output_path')}</code>
        </p>
      </div>
    </section>
  );
}

function shorten(text: string, most: number): string {
  const characters = Array.from(text);
  return characters.length > most ? `${characters.slice(0, most).join('')}...` : text;
}
