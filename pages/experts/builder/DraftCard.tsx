import { useCallback, useEffect, useRef, useState } from 'react';
import { useSubAgentModels } from '#pages/agent-setup/sub-agents/use-sub-agent-models.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import { toast } from '#pages/core/toast.ts';
import type { Loaded } from '#pages/core/use-loaded.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { Avatar } from '#pages/ui/Avatar.tsx';
import { Button } from '#pages/ui/Button.tsx';
import { LateLoader } from '#pages/ui/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/LoadFailure.tsx';
import { Segmented } from '#pages/ui/Segmented.tsx';
import styles from './DraftCard.module.css';
import { type ExpertFormData, isComplete } from './draft-form.ts';
import { selectForm, selectIsBuilding } from './draft-state.ts';
import { ExpertConfigForm } from './form/ExpertConfigForm.tsx';
import { editDraft } from './kept-edits.ts';
import { ExpertPreviewPane } from './preview/ExpertPreviewPane.tsx';
import { saveDraft } from './save-draft.ts';

type Tab = 'preview' | 'configure';

interface DraftCardProps {
  readonly chatId: number;
  readonly expertId?: number;
  readonly isEditMode: boolean;
  readonly draft: Loaded<unknown>;
  readonly refresh: () => void;
  readonly isPublishing: boolean;
  readonly onPublish: () => void;
}

/** The expert as it stands: to be tried, or to be filled in by hand. */
export function DraftCard({ chatId, expertId, isEditMode, draft, refresh, ...publishing }: DraftCardProps) {
  const [tab, setTab] = useState<Tab>(isEditMode ? 'configure' : 'preview');
  const form = useAppSelector(selectForm);
  const isBuilding = useAppSelector(selectIsBuilding);
  const isUnsaved = useAppSelector(({ expert }) => expert.isDraftUnsaved);
  useTrialOf(form);
  // An expert gets the first of them, whether or not anybody looks at its form.
  const models = useSubAgentModels(undefined);
  const name = form.name || t('expert_new_name');

  const edit = useCallback((fields: Partial<ExpertFormData>) => editDraft(chatId, fields), [chatId]);
  const choose = (wanted: Tab) => {
    setTab(wanted);
    if (wanted === 'configure') refresh();
  };
  const publish = () => {
    if (isComplete(form)) publishing.onPublish();
    else toast.warning(t('create_expert_validation_error'));
  };

  return (
    <section className={styles.card} aria-label={name}>
      <header className={styles.header}>
        <Avatar name={name} iconUrl={form.iconUrl} size={48} />
        <div className={styles.names}>
          <h2 className={styles.name}>{name}</h2>
          <output className={styles.state}>{t(isUnsaved ? 'expert_draft_unsaved' : 'create_expert_tab_draft')}</output>
        </div>
        <div className={styles.actions}>
          <Segmented<Tab>
            shape="round"
            value={tab}
            onChange={choose}
            options={[
              { label: t('create_expert_preview_btn'), value: 'preview' },
              { label: t('create_expert_configure_btn'), value: 'configure' },
            ]}
          />
          <Button
            variant="black"
            loading={publishing.isPublishing}
            className={isComplete(form) ? styles.publish : styles.incomplete}
            onClick={publish}
          >
            {!isEditMode && !publishing.isPublishing && <AddIcon />}
            {t(isEditMode ? 'edit_expert_edit_btn' : 'create_expert_create_btn')}
          </Button>
        </div>
      </header>
      {draft.state === 'loading' && <LateLoader />}
      {draft.state === 'failed' && <LoadFailure onRetry={draft.reload} />}
      {draft.state === 'ready' && tab === 'configure' && (
        <ExpertConfigForm formData={form} models={models} onChange={edit} disabled={isBuilding} />
      )}
      {draft.state === 'ready' && tab === 'preview' && (
        <ExpertPreviewPane
          draftChatId={chatId}
          expertId={expertId}
          agentName={name}
          agentDescription={form.description}
          agentIcon={form.iconUrl}
          modelOption={form.modelOption}
          saveChanges={() => saveDraft({ isAwaited: true })}
        />
      )}
    </section>
  );
}

/** A trial is of the expert that introduced itself: under another name, description or picture a new one begins. */
function useTrialOf({ name, description, iconUrl }: ExpertFormData): void {
  const dispatch = useAppDispatch();
  const introduction = [name, description, iconUrl].join('-');
  const known = useRef(introduction);
  useEffect(() => {
    if (known.current === introduction) return;
    known.current = introduction;
    dispatch(expertActions.clearPreviewState());
  }, [dispatch, introduction]);
}
