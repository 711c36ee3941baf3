import { useEffect, useState } from 'react';
import { type ModelOption, ChatStatus } from '#contract/records/chat.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { t } from '#pages/base/translate.ts';
import { trialDraft } from '#pages/chat/drafts/drafts.ts';
import { useDraft } from '#pages/chat/drafts/use-draft.ts';
import { AnswerAnnouncer } from '#pages/conversation/messages/AnswerAnnouncer.tsx';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { BuilderChatView } from '../../chat/BuilderChatView.tsx';
import { ExpertBuilderInput } from '../../chat/ExpertBuilderInput.tsx';
import { sendToBuilderChat } from '../../chat/send-to-builder-chat.ts';
import { DownloadTrialFiles } from './DownloadTrialFiles.tsx';
import styles from './ExpertPreviewPane.module.css';
import { TrialIntroduction } from './TrialIntroduction.tsx';

interface ExpertPreviewPaneProps {
  readonly draftChatId: number;
  readonly expertId?: number;
  readonly agentName: string;
  /** An expert without one can't be tried yet. */
  readonly agentDescription: string;
  readonly agentIcon?: string;
  readonly modelOption?: ModelOption;
  /** The trial runs what the service knows: saves what the user has changed, and answers whether that worked. */
  readonly saveChanges: () => Promise<boolean>;
}

const selectTrial = ({ expert }: AppState) => expert.previewMessages;

/** A chat with the expert as its draft stands now, before anybody else can use it. */
export function ExpertPreviewPane({ draftChatId, expertId, saveChanges, ...expert }: ExpertPreviewPaneProps) {
  const { agentName, agentDescription, agentIcon, modelOption } = expert;
  const draft = trialDraft(draftChatId);
  const { text, setText } = useDraft(draft);
  const [isSaving, setIsSaving] = useState(false);
  const hasMessages = useAppSelector(({ expert: { previewMessages } }) => previewMessages.length > 0);
  const isRunning = useAppSelector(({ expert: { previewChatStatus } }) => previewChatStatus === ChatStatus.Generating);

  // What the trial asks of the user is asked while they see it.
  useEffect(() => {
    appStore.dispatch(expertActions.setIsPreviewShown(true));
    return () => void appStore.dispatch(expertActions.setIsPreviewShown(false));
  }, []);

  const send = async () => {
    setIsSaving(true);
    const isSaved = await saveChanges().finally(() => setIsSaving(false));
    if (!isSaved) return;
    await sendToBuilderChat('preview', draft, {
      chat_id: appStore.getState().expert.previewChatId ?? undefined,
      expert_usage_mode: ExpertUsageMode.DraftUsing,
      expert_ids: expertId ? [expertId] : undefined,
      model_option: modelOption,
    });
  };

  if (!agentDescription) {
    return (
      <div className={styles.unavailable}>
        <strong>{t('create_expert_preview_unavailable')}</strong>
        {t('create_expert_preview_validation_error')}
      </div>
    );
  }
  return (
    <div className={styles.pane}>
      <BuilderChatView
        chat="preview"
        label={t('create_expert_preview_btn')}
        opening={
          !hasMessages && <TrialIntroduction name={agentName} description={agentDescription} iconUrl={agentIcon} />
        }
        ending={<DownloadTrialFiles />}
      />
      <AnswerAnnouncer chatId={0} select={selectTrial} />
      <div className={styles.input}>
        <ExpertBuilderInput
          draft={draft}
          value={text}
          onChange={setText}
          onSend={() => void send()}
          disabled={isRunning || isSaving}
          placeholder={t('expert_chat_input_placeholder', agentName)}
        />
      </div>
    </div>
  );
}
