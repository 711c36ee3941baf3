import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { textOf } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { MessageMarkdown } from '#pages/content/markdown/MessageMarkdown.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { useMediaAddress } from '../use-media-address.ts';
import styles from './generated-media.module.css';
import { NamedPicture, Prompt } from './media-parts.tsx';
import { inputOf, readProcessedImages, type ProcessedImage } from './processed-images.ts';

/** Pictures that were changed, or asked about. */
export function ImageProcessView(props: ToolCallViewProps) {
  const { args, result, status } = props.data;
  const isFinished = status !== ToolCallStatus.Start;
  const images = readProcessedImages(args, isFinished ? result : {});
  if (images.length === 0) return <NothingToShow {...props} />;
  return images.map((image, place) => (
    <Processed key={place} {...image} isFinished={isFinished} language={props.language} />
  ));
}

interface ProcessedProps extends ProcessedImage, Pick<ToolCallViewProps, 'language'> {
  readonly isFinished: boolean;
}

function Processed({ request, success = {}, failure, isFinished, language }: ProcessedProps) {
  const addressOf = useMediaAddress();
  const input = addressOf(textOf(success, 'input_source') || inputOf(request));
  const output = success.has_image_output ? addressOf(textOf(success, 'output_url')) : '';
  const answer = textOf(success, 'text_response');
  const inputName = output ? 'picture_before' : 'picture_input';
  const outputName = input ? 'picture_after' : 'generated_image';
  return (
    <section className={styles.card}>
      <div className={styles.pair}>
        {input && (output || answer || !isFinished) && <NamedPicture name={tIn(language, inputName)} address={input} />}
        {output && <NamedPicture name={tIn(language, outputName)} address={output} />}
      </div>
      {answer && !output && (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls by keyboard
        <div tabIndex={0} className={styles.answer}>
          <MessageMarkdown isForeign>{answer}</MessageMarkdown>
        </div>
      )}
      <Prompt text={textOf(request, 'prompt')} language={language} />
      {failure && (
        <p className={styles.error}>
          {tIn(language, 'ppt_batch_error')}: {textOf(failure, 'error_msg') || tIn(language, 'processing_failed')}
        </p>
      )}
    </section>
  );
}
