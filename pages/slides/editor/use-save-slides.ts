import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { SlideEditorMessages } from '#contract/frames/slide-editor.ts';
import { WebsiteType } from '#contract/records/website-codes.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatWebsiteApi } from '#pages/core/api/website.ts';
import { toast } from '#pages/core/toast.ts';
import type { EditedDeck } from './deck.ts';
import { followDeployments } from './follow-deployments.ts';
import { SaveFailure, settleConflicts, writeSlides } from './write-slides.ts';

interface SaveOptions {
  readonly deck: EditedDeck;
  readonly collect: () => Promise<SlideEditorMessages['ALL_EDITED_HTML']>;
  readonly tell: <Type extends 'SLIDES_SAVED' | 'SAVE_UNANSWERED' | 'FILES_CHANGED'>(
    type: Type,
    payload: SlideEditorMessages[Type],
  ) => void;
  readonly reload: () => void;
}

const SAVE_NOTICE_SECONDS = 100;

/** Writes the edited slides and publishes the deck anew. */
export function useSaveSlides({ deck, collect, tell, reload }: SaveOptions) {
  const { chatId, websiteId } = deck;
  const [isSaving, setIsSaving] = useState(false);
  /** The same at once: keys that are held down save again before the page is drawn. */
  const isBusy = useRef(false);
  /** The published deck lacks something that is in the files already. */
  const [isUnpublished, setIsUnpublished] = useState(false);
  /** The service tells the end of a save twice, in its answer and by a notice: the user hears of the first. */
  const isAwaited = useRef(false);
  /** Notices that are still to come of our own deployments. The agent publishes, too. */
  const noticesDue = useRef(0);

  const tellEnd = (failure?: string) => {
    toast.clear();
    if (failure) toast.error(failure);
    else toast.success(t('ppt_editor_save_success'));
  };

  const endDeployment = useEffectEvent((failure?: string) => {
    if (!failure) {
      reload();
      tell('FILES_CHANGED', { givenUp: [] });
    }
    if (noticesDue.current === 0) {
      // Whoever publishes the deck publishes what we have written, too. Or it is ours, and its answer was lost.
      if (!failure && !isBusy.current) setIsUnpublished(false);
      return;
    }
    noticesDue.current -= 1;
    setIsUnpublished(failure !== undefined);
    if (failure || isAwaited.current) tellEnd(failure);
    isAwaited.current = false;
  });
  useEffect(() => followDeployments(chatId, websiteId, (failure) => endDeployment(failure)), [chatId, websiteId]);

  const write = async (texts: Readonly<Record<string, string>>) => {
    try {
      await writeSlides(deck, texts);
    } catch (error) {
      if (!(error instanceof SaveFailure)) tell('SAVE_UNANSWERED', texts);
      throw error;
    }
  };

  const publish = async () => {
    const request = { chat_id: chatId, website_id: websiteId, website_type: WebsiteType.PPT };
    try {
      const answer = await chatWebsiteApi.deployWebsite(request, { showToast: false });
      if (!isAccepted(answer)) throw new SaveFailure(answer.base_resp?.status_msg);
    } catch (error) {
      isAwaited.current = false;
      noticesDue.current = Math.max(0, noticesDue.current - 1);
      // The end of an earlier deployment can have been heard meanwhile.
      setIsUnpublished(true);
      throw error;
    }
  };

  const saveSlides = async () => {
    if (isBusy.current) return;
    isBusy.current = true;
    setIsSaving(true);
    try {
      const edited = await collect();
      if (Object.keys(edited).length === 0 && !isUnpublished) {
        // Everything has been taken back by hand.
        tell('SLIDES_SAVED', {});
        return;
      }
      const settled = await settleConflicts(deck, edited);
      if (!settled) return;
      const { mine, theirs } = settled;
      if (theirs.length > 0) tell('FILES_CHANGED', { givenUp: theirs });
      if (Object.keys(mine).length === 0 && !isUnpublished) return;
      toast.loading(t('ppt_editor_save_loading'), SAVE_NOTICE_SECONDS);
      const texts = Object.fromEntries(Object.entries(mine).map(([index, { html }]) => [index, html]));
      await write(texts);
      setIsUnpublished(true);
      tell('SLIDES_SAVED', texts);
      isAwaited.current = true;
      noticesDue.current += 1;
      await publish();
      // The notice can overtake the answer.
      if (!isAwaited.current) return;
      isAwaited.current = false;
      setIsUnpublished(false);
      tellEnd();
    } catch (error) {
      console.error('Error saving PPT:', error);
      tellEnd((error instanceof SaveFailure && error.message) || t('ppt_editor_save_failed'));
    } finally {
      isBusy.current = false;
      setIsSaving(false);
    }
  };
  return { isSaving, isUnpublished, saveSlides };
}
