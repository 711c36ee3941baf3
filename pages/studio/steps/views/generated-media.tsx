import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { isFields, recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { ImageGallery } from '#pages/content/pictures/ImageGallery.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { WebLink } from '../frame/WebLink.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import { useMediaAddress } from '../use-media-address.ts';
import styles from './generated-media.module.css';
import { NamedPart, NamedPicture, Prompt } from './media-parts.tsx';

/** The entries of a list, each a record or its JSON text. */
const readEach = (list: unknown): readonly Fields[] =>
  Array.isArray(list)
    ? list.map((entry) => parseJsonOrObject(entry).data).map((entry) => (isFields(entry) ? entry : {}))
    : [];

export function GeneratedImagesView(props: ToolCallViewProps) {
  const { args, result, status } = props.data;
  // Two tools that make pictures, each with names of its own.
  const requests = recordsOf(args.image_requests ?? args.requests);
  const made = status === ToolCallStatus.Finished ? readEach(result.succ ?? result.success) : [];
  const images = made.map((image) => {
    const file = textOf(image, 'output_file');
    const request = file ? requests.find(({ output_file: wanted }) => wanted === file) : undefined;
    const prompt = textOf(request ?? {}, 'prompt') || file || textOf(image, 'error_msg');
    return { url: webAddress(textOf(image, 'url', 'output_url')), prompt };
  });
  const awaited = requests.map((request) => ({ prompt: textOf(request, 'prompt') }));
  const shown = images.length > 0 ? images : awaited;
  return shown.length > 0 ? <ImageGallery images={shown} /> : <NothingToShow {...props} />;
}

export function ImageGenerateView(props: ToolCallViewProps) {
  const { data, language } = props;
  const prompt = textOf(data.args, 'prompt');
  const address = webAddress(textOf(data.result, 'image_url') || data.args.output_file);
  if (!prompt && !address) return <NothingToShow {...props} />;
  return (
    <>
      {prompt && <Prompt text={prompt} language={language} />}
      {address && (
        <>
          <NamedPicture name={tIn(language, 'generated_image')} address={address} alt={prompt || undefined} />
          <p className={styles.address}>
            <WebLink to={address}>{address}</WebLink>
          </p>
        </>
      )}
    </>
  );
}

const BEFORE = ['base_image_file', 'base_image_file_path', 'before_image_url'];
const AFTER = ['url', 'output_file', 'after_image_file', 'after_image_file_path', 'after_image_url'];

export function ImageEditView(props: ToolCallViewProps) {
  const { args, result, status } = props.data;
  const { language } = props;
  const isRunning = status === ToolCallStatus.Start;
  const addressOf = useMediaAddress();
  const edits = [result.image_edit_items, result.successful_results, args.image_edit_items]
    .map((list) => recordsOf(list))
    .find((list) => list.length > 0);
  if (!edits) return <NothingToShow {...props} />;
  return edits.map((entry, index) => {
    const edit = isFields(entry.result) ? entry.result : entry;
    const prompt = textOf(edit, 'prompt');
    return (
      <section key={index} className={styles.card}>
        <div className={styles.pair}>
          {(
            [
              ['picture_before', BEFORE],
              ['picture_after', AFTER],
            ] as const
          ).map(([name, fields]) => {
            const address = addressOf(textOf(edit, ...fields));
            return address ? (
              <NamedPicture key={name} name={tIn(language, name)} address={address} alt={prompt || undefined} />
            ) : (
              <NamedPart key={name} name={tIn(language, name)}>
                <div className={styles.absent}>{tIn(language, isRunning ? 'processing' : 'no_picture')}</div>
              </NamedPart>
            );
          })}
        </div>
        {prompt && <Prompt text={prompt} language={language} />}
      </section>
    );
  });
}

export function VideoBatchView(props: ToolCallViewProps) {
  const { args, result, status } = props.data;
  const addressOf = useMediaAddress();
  const films = status === ToolCallStatus.Finished ? readEach(result.succ) : [];
  const prompts = parseJsonOrObject(args.prompt_list).data;
  if (films.length > 0)
    return films.map((film, place) => {
      const address = addressOf(textOf(film, 'url'));
      return address ? (
        // oxlint-disable-next-line jsx-a11y/media-has-caption -- nobody writes any for it
        <video key={place} controls preload="metadata" className={styles.film} src={address} />
      ) : (
        <p key={place} className={styles.error}>
          {textOf(film, 'error_msg') || tIn(props.language, 'processing_failed')}
        </p>
      );
    });
  if (!Array.isArray(prompts) || prompts.length === 0) return <NothingToShow {...props} />;
  return prompts.map((entry: unknown, place) => (
    <NamedPart key={place} name={tIn(props.language, 'video_prompt', place + 1)}>
      <p className={styles.text}>{typeof entry === 'string' ? entry : isFields(entry) && textOf(entry, 'prompt')}</p>
    </NamedPart>
  ));
}
