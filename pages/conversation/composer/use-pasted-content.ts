import type { ClipboardEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import { displayWidth } from '#pages/base/formatting/text-width.ts';
import { LONG_PASTE_FILE_THRESHOLD } from '#pages/core/chat-constants.ts';
import { toast } from '#pages/core/toast.ts';
import { awaitFile } from '#pages/chat/drafts/are-files-ready.ts';
import { type DraftBox, useAttachFile } from '#pages/chat/drafts/draft-context.ts';
import { pastedTextFile, savePastedText } from './save-pasted-text.ts';

interface PastedContentOptions {
  readonly box: DraftBox;
  readonly isDisabled: boolean;
  /** Takes a long text that could not become a file. */
  readonly insertText: (text: string) => void;
}

/** Pasted files join the next message, and so does a long text, as a file. */
export function usePastedContent({ box, isDisabled, insertText }: PastedContentOptions) {
  const attachFile = useAttachFile(box);

  const attachText = async (text: string) => {
    const file = box.uploadsFiles ? pastedTextFile(text) : await savePastedText(text);
    const isAttached = file && (await attachFile(file, [file], 'paste'));
    if (!isAttached) insertText(text);
  };
  const onPasteLongText = (text: string): boolean => {
    if (isDisabled || displayWidth(text) <= LONG_PASTE_FILE_THRESHOLD) return false;
    void awaitFile(box.draft, attachText(text));
    return true;
  };

  const attachFiles = async (files: readonly File[]) => {
    try {
      await Promise.all(files.map((file) => attachFile(file, files, 'paste')));
    } catch (error) {
      console.error('Paste upload failed:', error);
      toast.error(t('file_paste_upload_failed'));
    }
  };
  const onPasteCapture = (event: ClipboardEvent) => {
    const { files, types } = event.clipboardData;
    // Office programs add a picture of the copied text to it: the user means the text.
    const isText = types.includes('text/html') && types.includes('text/plain');
    if (isDisabled || isText || files.length === 0) return;
    event.preventDefault();
    event.stopPropagation();
    void attachFiles([...files]);
  };
  return { onPasteLongText, onPasteCapture };
}
