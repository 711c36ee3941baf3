import type { EditedSlide } from '#contract/frames/slide-editor.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { storageApi } from '#pages/core/api/storage.ts';
import { confirmed } from '#pages/core/store/dialogs.ts';
import type { EditedDeck } from './deck.ts';

/** A refusal of the service, in its words. */
export class SaveFailure extends Error {}

const decode = (bytes: ArrayBuffer) => new TextDecoder('utf-8', { ignoreBOM: true }).decode(bytes);

/** Whether the agent or another tab has written into the file since the editor read it. */
async function hasChanged(chat_id: number, file_path: string, source: string): Promise<boolean> {
  const { error, rawContent } = await storageApi.getStorageFile({ chat_id, file_path });
  return !error && decode(rawContent) !== source;
}

const askToOverwrite = () =>
  confirmed({ title: t('ppt_overwrite_title'), text: t('ppt_overwrite_text'), button: t('ppt_overwrite_button') });

/** Writes edited slides into their files. Answers the texts that are there now; nothing if the user keeps the others'. */
export async function writeSlides(
  { chatId, paths }: EditedDeck,
  edited: Readonly<Record<string, EditedSlide>>,
): Promise<Record<string, string> | undefined> {
  const slides = Object.entries(edited).flatMap(([index, { html, source }]) => {
    const path = paths[Number(index)];
    return path ? [{ index, path, html, source }] : [];
  });
  const changes = await Promise.all(slides.map(({ path, source }) => hasChanged(chatId, path, source)));
  if (changes.includes(true) && !(await askToOverwrite())) return undefined;

  const files = slides.map(({ path, html: content }) => ({ path, content }));
  const answer = await storageApi.putTextFilesByJson({ chat_id: chatId, files }, { showToast: false });
  if (!isAccepted(answer)) throw new SaveFailure(answer.base_resp?.status_msg);
  return Object.fromEntries(slides.map(({ index, html }) => [index, html]));
}
