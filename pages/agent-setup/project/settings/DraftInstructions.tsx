import { useEffect, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import styles from './Instructions.module.css';

const SAMPLES = ['instructions_desc_1', 'instructions_desc_2', 'instructions_desc_3', 'instructions_desc_4'] as const;
const SAMPLE_MS = 2000;
/** Tokens, where the service names no limit. */
const STANDARD_LIMIT = 30_000;

interface DraftInstructionsProps {
  /** Absent as long as nothing else than what is saved stands there. */
  readonly typed: string | undefined;
  readonly onType: (text: string | undefined) => void;
  readonly isSaving: boolean;
  readonly onSaving: (isSaving: boolean) => void;
  readonly onSaved: () => void;
}

/** Instructions for the chat that the next message begins. */
export function DraftInstructions({ typed, onType, isSaving, onSaving, onSaved }: DraftInstructionsProps) {
  const dispatch = useAppDispatch();
  const saved = useAppSelector(({ projectDraft }) => projectDraft.instructions ?? '');
  const limit = useAppSelector(({ global }) => global.agentConfig?.instructions_limit ?? STANDARD_LIMIT);
  const text = typed ?? saved;
  const sample = useSample(text === '');

  const save = async () => {
    onSaving(true);
    const counted = await done(chatApi.countTokens({ text }), 'instructions_not_saved');
    onSaving(false);
    if (!counted) return;
    if ((counted.token_count ?? 0) > limit) {
      toast.error(t('instructions_limit_error'));
      return;
    }
    dispatch(projectDraftActions.updateProjectDraft({ instructions: text }));
    onType(undefined);
    onSaved();
  };

  return (
    <div className={styles.instructions}>
      <p className={styles.text}>{t('instructions_desc')}</p>
      <Input.TextArea
        aria-label={t('tab_instructions')}
        className={styles.field}
        placeholder={sample}
        disabled={isSaving}
        value={text}
        onChange={({ target }) => onType(target.value === saved ? undefined : target.value)}
      />
      <Button
        variant="black"
        className={styles.save}
        disabled={typed === undefined}
        loading={isSaving}
        onClick={() => void save()}
      >
        {t('general_save')}
      </Button>
    </div>
  );
}

/** Says what could stand in an empty field: one thing after the other. */
function useSample(isWanted: boolean): string {
  const [place, setPlace] = useState(0);
  useEffect(() => {
    if (!isWanted) return undefined;
    const timer = setInterval(() => setPlace((last) => (last + 1) % SAMPLES.length), SAMPLE_MS);
    return () => clearInterval(timer);
  }, [isWanted]);
  return t(SAMPLES[place] ?? SAMPLES[0]);
}
