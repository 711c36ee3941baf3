import { useCallback, useEffect, useRef, useState } from 'react';
import { useSubAgentModels } from '#pages/agent-setup/sub-agents/use-sub-agent-models.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import styles from './DraftCard.module.css';
import { DraftHeader, type DraftTab } from './DraftHeader.tsx';
import type { ExpertFormData } from './draft-form.ts';
import { selectForm, selectIntroduction, selectIsBuilding, selectShownName } from './draft-state.ts';
import { ExpertConfigForm } from './form/ExpertConfigForm.tsx';
import { ExpertPreviewPane } from './preview/ExpertPreviewPane.tsx';
import { saveDraft } from './save-draft.ts';
import type { LoadedPart } from './use-open-draft.ts';

interface DraftCardProps {
  readonly chatId: number;
  readonly expertId?: number;
  readonly isEditMode: boolean;
  readonly draft: LoadedPart;
  readonly refresh: () => void;
  readonly isPublishing: boolean;
  readonly onPublish: () => void;
}

/** The expert as it stands: to be tried, or to be filled in by hand. */
export function DraftCard({ chatId, expertId, draft, refresh, ...header }: DraftCardProps) {
  const [tab, setTab] = useState<DraftTab>(header.isEditMode ? 'configure' : 'preview');
  const choose = (wanted: DraftTab) => {
    setTab(wanted);
    if (wanted === 'configure') refresh();
  };
  return (
    <section className={styles.card}>
      {draft.state === 'loading' && <LateLoader />}
      {draft.state === 'failed' && <LoadFailure onRetry={draft.reload} />}
      {draft.state === 'ready' && (
        <>
          <TrialEnd />
          <DraftHeader {...header} tab={tab} onTab={choose} />
          <DraftBody chatId={chatId} expertId={expertId} tab={tab} />
        </>
      )}
    </section>
  );
}

function DraftBody({ chatId, expertId, tab }: Pick<DraftCardProps, 'chatId' | 'expertId'> & { tab: DraftTab }) {
  const form = useAppSelector(selectForm);
  const name = useAppSelector(selectShownName);
  const isBuilding = useAppSelector(selectIsBuilding);
  // An expert gets the first of them, whether or not anybody looks at its form.
  const models = useSubAgentModels({ model_option: form.modelOption });
  const edit = useCallback(
    (fields: Partial<ExpertFormData>) => void appStore.dispatch(expertActions.editDraft({ chat_id: chatId, fields })),
    [chatId],
  );
  if (tab === 'configure') {
    return <ExpertConfigForm formData={form} models={models} onChange={edit} disabled={isBuilding} />;
  }
  return (
    <ExpertPreviewPane
      draftChatId={chatId}
      expertId={expertId}
      agentName={name}
      agentDescription={form.description}
      agentIcon={form.iconUrl}
      modelOption={form.modelOption}
      saveChanges={() => saveDraft({ isAwaited: true })}
    />
  );
}

/** A trial is of the expert that introduced itself: under another name, description or picture a new one begins. */
function TrialEnd() {
  const introduction = useAppSelector(selectIntroduction);
  const known = useRef(introduction);
  useEffect(() => {
    if (known.current === introduction) return;
    known.current = introduction;
    appStore.dispatch(expertActions.clearPreviewState());
  }, [introduction]);
  return null;
}
