import { useEffect, useRef, useState } from 'react';
import { type AgentEvent, AgentNotifyType } from '#contract/records/agent-event.ts';
import type { SlideEditorMessages } from '#contract/frames/slide-editor.ts';
import { WebsiteType } from '#contract/records/website-codes.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatWebsiteApi } from '#pages/core/api/website.ts';
import { pushConnection } from '#pages/core/push/push-connection.ts';
import { toast } from '#pages/core/toast.ts';
import type { EditedDeck } from './deck.ts';
import { SaveFailure, writeSlides } from './write-slides.ts';

interface SaveOptions {
  readonly deck: EditedDeck;
  readonly collect: () => Promise<SlideEditorMessages['ALL_EDITED_HTML']>;
  readonly tell: (type: 'SLIDES_SAVED', payload: SlideEditorMessages['SLIDES_SAVED']) => void;
  readonly reload: () => void;
}

/** Writes the edited slides and publishes the deck anew. The service tells the end of that twice: the first one counts. */
export function useSaveSlides({ deck, collect, tell, reload }: SaveOptions) {
  const [isSaving, setIsSaving] = useState(false);
  /** Whether the user knows how the last save ended. */
  const isTold = useRef(true);

  const tellEnd = (failure?: string) => {
    if (isTold.current && !failure) return;
    isTold.current = true;
    toast.clear();
    if (failure) toast.error(failure);
    else toast.success(t('ppt_editor_save_success'));
  };

  useEffect(
    () =>
      followDeployments(deck, (error) => {
        tellEnd(error && `${t('ppt_editor_save_failed')}: ${error}`);
        if (!error) reload();
      }),
    // oxlint-disable-next-line react/exhaustive-deps -- the rest is read when something is pushed
    [deck.chatId, deck.websiteId],
  );

  const save = async () => {
    setIsSaving(true);
    isTold.current = false;
    toast.loading(t('ppt_editor_save_loading'));
    try {
      const texts = await writeSlides(deck, await collect());
      if (!texts) {
        isTold.current = true;
        toast.clear();
        return;
      }
      const { chatId: chat_id, websiteId: website_id } = deck;
      const request = { chat_id, website_id, website_type: WebsiteType.PPT };
      const answer = await chatWebsiteApi.deployWebsite(request, { showToast: false });
      if (!isAccepted(answer)) throw new SaveFailure(answer.base_resp?.status_msg);
      tell('SLIDES_SAVED', texts);
      tellEnd();
    } catch (error) {
      console.error('Error saving PPT:', error);
      tellEnd((error instanceof SaveFailure && error.message) || t('ppt_editor_save_failed'));
    } finally {
      setIsSaving(false);
    }
  };
  return { isSaving, save };
}

/** Tells each end of a deployment of this deck, with its error. Its chat need not be open. */
function followDeployments({ chatId, websiteId }: EditedDeck, onEnd: (error?: string) => void): () => void {
  const onEvent = ({ chat_id, agent_notify_data: notice }: AgentEvent) => {
    if (chat_id !== chatId || notice?.type !== AgentNotifyType.DeployWebsite) return;
    const { isObject, data } = parseJsonOrObject(notice.message || '{}');
    const { website_id, error } = (isObject ? data : {}) as { readonly website_id?: number; readonly error?: string };
    if (website_id && website_id !== websiteId) return;
    onEnd(isObject ? error : t('ppt_editor_save_failed_parse'));
  };
  return pushConnection.hold({ onEvent });
}
