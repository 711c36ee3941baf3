import { useEffect } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Segmented } from '#pages/ui/tabs/Segmented.tsx';
import styles from './DraftCard.module.css';
import { isComplete } from './draft-form.ts';
import { selectForm, selectIsBuilding, selectShownName } from './draft-state.ts';

export type DraftTab = 'preview' | 'configure';

interface DraftHeaderProps {
  readonly tab: DraftTab;
  readonly onTab: (tab: DraftTab) => void;
  readonly isEditMode: boolean;
  readonly isPublishing: boolean;
  readonly onPublish: () => void;
}

/** Which expert it is, how it is shown, and the way to those who will use it. */
export function DraftHeader({ tab, onTab, isEditMode, isPublishing, onPublish }: DraftHeaderProps) {
  const name = useAppSelector(selectShownName);
  const iconUrl = useAppSelector((state) => selectForm(state).iconUrl);
  const isReady = useAppSelector((state) => isComplete(selectForm(state)));
  const isBuilding = useAppSelector(selectIsBuilding);
  const isUnsaved = useAppSelector(({ expert }) => expert.isDraftUnsaved);
  useTitle(name);
  const publish = () => {
    if (isBuilding) toast.info(t('expert_is_being_built'));
    else if (isReady) onPublish();
    else toast.warning(t('create_expert_validation_error'));
  };
  return (
    <header className={styles.header}>
      <Avatar name={name} iconUrl={iconUrl} size={48} />
      <div className={styles.names}>
        <h2 className={styles.name}>{name}</h2>
        <output className={styles.state}>{t(isUnsaved ? 'expert_draft_unsaved' : 'create_expert_tab_draft')}</output>
      </div>
      <div className={styles.actions}>
        <Segmented<DraftTab>
          shape="round"
          value={tab}
          onChange={onTab}
          options={[
            { label: t('create_expert_preview_btn'), value: 'preview' },
            { label: t('create_expert_configure_btn'), value: 'configure' },
          ]}
        />
        <Button
          variant="black"
          loading={isPublishing}
          className={isReady && !isBuilding ? styles.publish : styles.incomplete}
          onClick={publish}
        >
          {!isEditMode && !isPublishing && <AddIcon />}
          {t(isEditMode ? 'edit_expert_edit_btn' : 'create_expert_create_btn')}
        </Button>
      </div>
    </header>
  );
}

/** Several tabs can build one each. */
function useTitle(name: string): void {
  useEffect(() => {
    // The text changes in its node: when one leaves the document, Ctrl+Z takes back only what is typed from then on.
    const text = document.querySelector('title')?.firstChild;
    if (text) text.nodeValue = name;
    else document.title = name;
  }, [name]);
}
