import type { SlideEditorMessages } from '#contract/frames/slide-editor.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { storageApi } from '#pages/core/api/storage.ts';
import { confirmed } from '#pages/core/store/dialogs.ts';
import type { EditedDeck } from './deck.ts';

type EditedSlides = SlideEditorMessages['ALL_EDITED_HTML'];

/** A refusal of the service, in its words. */
export class SaveFailure extends Error {}

const decode = (bytes: ArrayBuffer) => new TextDecoder('utf-8', { ignoreBOM: true }).decode(bytes);

/** Whether the agent or another tab has written into the file since the editor read it. */
async function hasChanged(chat_id: number, file_path: string, source: string): Promise<boolean> {
  const { error, contentType = '', rawContent } = await storageApi.getStorageFile({ chat_id, file_path });
  return !error && contentType.includes('html') && decode(rawContent) !== source;
}

/** Whether the files are still as the editor found them; if not, the user decides. */
export async function mayWrite({ chatId, paths }: EditedDeck, edited: EditedSlides): Promise<boolean> {
  const changes = await Promise.all(
    Object.entries(edited).map(([index, { source }]) => hasChanged(chatId, paths[Number(index)] ?? '', source)),
  );
  if (!changes.includes(true)) return true;
  return confirmed({
    title: t('ppt_overwrite_title'),
    text: t('ppt_overwrite_text'),
    button: t('ppt_overwrite_button'),
  });
}

/** Writes edited slides into their files. Answers the texts that are there now. */
export async function writeSlides(
  { chatId, paths }: EditedDeck,
  edited: EditedSlides,
): Promise<Record<string, string>> {
  const slides = Object.entries(edited);
  if (slides.length > 0) {
    const files = slides.map(([index, { html: content }]) => ({ path: paths[Number(index)] ?? '', content }));
    const answer = await storageApi.putTextFilesByJson({ chat_id: chatId, files }, { showToast: false });
    if (!isAccepted(answer)) throw new SaveFailure(answer.base_resp?.status_msg);
  }
  return Object.fromEntries(slides.map(([index, { html }]) => [index, html]));
}
