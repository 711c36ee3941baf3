import { useRef } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { getLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import { builderDraft } from '#pages/chat/drafts/drafts.ts';
import { useDraft } from '#pages/chat/drafts/use-draft.ts';
import { AccessRequestCard } from '#pages/conversation/messages/status/AccessRequestCard.tsx';
import { AnswerAnnouncer } from '#pages/conversation/messages/AnswerAnnouncer.tsx';
import { continueRun } from '#pages/conversation/messages/status/continue-run.ts';
import { StatusCard } from '#pages/conversation/messages/status/StatusCard.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { BuilderChatView } from '../chat/BuilderChatView.tsx';
import { ExpertBuilderInput } from '../chat/ExpertBuilderInput.tsx';
import { sendToBuilderChat } from '../chat/send-to-builder-chat.ts';
import styles from './BuilderChat.module.css';
import { saveDraft } from './save-draft.ts';
import type { LoadedPart } from './use-open-draft.ts';

interface BuilderChatProps {
  readonly chatId: number;
  readonly expertId?: number;
  readonly talk: LoadedPart;
}

const selectTalk = ({ expert }: AppState) => expert.draftMessages;

/** Here the user tells the agent what the expert shall be. */
export function BuilderChat({ chatId, expertId, talk }: BuilderChatProps) {
  const draft = builderDraft(chatId);
  const { text, setText } = useDraft(draft);
  const hasFailed = useAppSelector(({ expert }) => expert.draftChatStatus === ChatStatus.Error);
  const isSending = useRef(false);

  const send = async () => {
    if (isSending.current) return;
    isSending.current = true;
    try {
      // The agent goes on from what the service knows.
      if (!(await saveDraft({ isAwaited: true }))) return;
      const expert_ids = expertId ? [expertId] : undefined;
      await sendToBuilderChat('draft', draft, {
        chat_id: chatId,
        expert_usage_mode: ExpertUsageMode.Editing,
        expert_ids,
      });
    } finally {
      isSending.current = false;
    }
  };

  return (
    <section className={styles.chat}>
      <BuilderChatView
        chat="draft"
        label={t('chat_title')}
        opening={
          <>
            <Greeting />
            {talk.state === 'loading' && <LateLoader />}
            {talk.state === 'failed' && <LoadFailure onRetry={talk.reload} />}
          </>
        }
        ending={
          <>
            <AccessRequestCard chatId={chatId} language={getLanguage()} />
            {hasFailed && (
              <StatusCard status={ChatStatus.Error} onClick={() => void continueRun(chatId, getLanguage())} />
            )}
          </>
        }
      />
      {talk.state === 'ready' && <AnswerAnnouncer chatId={chatId} select={selectTalk} />}
      <div className={styles.input}>
        <ExpertBuilderInput draft={draft} value={text} onChange={setText} onSend={() => void send()} />
      </div>
    </section>
  );
}

function Greeting() {
  return (
    <div className={styles.greeting}>
      <p>{t('create_expert_greeting1')}</p>
      <p>{t('create_expert_greeting2')}</p>
    </div>
  );
}
