import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { BackArrowIcon } from '#pages/icons/navigation-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { AutoSave } from './AutoSave.tsx';
import { BuilderChat } from './BuilderChat.tsx';
import { DraftCard } from './DraftCard.tsx';
import styles from './ExpertBuilderPage.module.css';
import { DraftLeaveDialog } from './leaving/DraftLeaveDialog.tsx';
import { useLeaving } from './leaving/use-leaving.ts';
import { ExpertPublishModal } from './publishing/ExpertPublishModal.tsx';
import { usePublishing } from './publishing/use-publishing.ts';
import { useOpenDraft } from './use-open-draft.ts';

interface ExpertBuilderPageProps {
  readonly draftChatId?: string;
  /** An expert that was there before is changed. */
  readonly isEditMode: boolean;
  /** Known from the start only in edit mode. */
  readonly expertId?: string;
}

/** An expert is told to the agent on one side, and filled in and tried on the other. */
export function ExpertBuilderPage({ draftChatId, isEditMode, expertId }: ExpertBuilderPageProps) {
  const chatId = Number(draftChatId) || 0;
  if (!chatId) return <NoDraft />;
  return <Builder key={chatId} chatId={chatId} isEditMode={isEditMode} givenExpertId={Number(expertId) || undefined} />;
}

function NoDraft() {
  const navigate = useNavigate();
  useEffect(() => {
    toast.error(t('expert_not_found'));
    void navigate('/experts', { replace: true });
  }, [navigate]);
  return null;
}

interface BuilderProps {
  readonly chatId: number;
  readonly isEditMode: boolean;
  readonly givenExpertId?: number;
}

function Builder({ chatId, isEditMode, givenExpertId }: BuilderProps) {
  const ownExpertId = useAppSelector(({ expert }) => expert.draftChat?.expert_ids?.[0]);
  const expertId = (isEditMode && givenExpertId) || ownExpertId;
  const { draft, talk, refresh } = useOpenDraft(chatId, expertId);
  const [isAskedToPublish, setIsAskedToPublish] = useState(false);
  const leaving = useLeaving({
    chatId,
    expertId,
    isEditMode,
    isLoaded: draft.state === 'ready',
  });
  const { isPublishing, publish } = usePublishing(chatId);
  const stay = () => {
    setIsAskedToPublish(false);
    leaving.stay();
  };

  return (
    <div className={styles.page}>
      <AutoSave />
      <header className={styles.header}>
        <IconButton label={t('expert_builder_leave')} onClick={() => void leaving.leave()}>
          <BackArrowIcon />
        </IconButton>
        <h1 className={styles.title}>{t(isEditMode ? 'edit_expert_page_title' : 'create_expert_page_title')}</h1>
      </header>
      <div className={styles.panes}>
        <BuilderChat chatId={chatId} expertId={expertId} talk={talk} />
        <DraftCard
          chatId={chatId}
          expertId={expertId}
          isEditMode={isEditMode}
          draft={draft}
          refresh={refresh}
          isPublishing={isPublishing}
          onPublish={() => setIsAskedToPublish(true)}
        />
      </div>
      <DraftLeaveDialog {...leaving} />
      <ExpertPublishModal
        open={isAskedToPublish || leaving.question === 'publish'}
        onCancel={stay}
        onConfirm={(status) => void publish(status)}
        onKeepDraft={leaving.question === 'publish' ? () => void leaving.keepDraft() : undefined}
        isBusy={isPublishing || leaving.isBusy}
        chatId={chatId}
        editedExpertId={isEditMode ? expertId : undefined}
      />
    </div>
  );
}
