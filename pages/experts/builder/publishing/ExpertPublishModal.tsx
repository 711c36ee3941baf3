import clsx from 'clsx';
import { useState } from 'react';
import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import { t } from '#pages/base/translate.ts';
import { expertApi } from '#pages/core/api/experts.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { Radio } from '#pages/ui/fields/Radio.tsx';
import type { ExpertFormData } from '../draft-form.ts';
import { selectForm } from '../draft-state.ts';
import styles from './ExpertPublishModal.module.css';

interface ExpertPublishModalProps {
  readonly open: boolean;
  readonly chatId: number;
  /** The expert that the draft will change. */
  readonly editedExpertId?: number;
  readonly isBusy: boolean;
  readonly onCancel: () => void;
  readonly onConfirm: (status: ExpertVisibility) => void;
  /** For whoever wants to leave, and not to publish. */
  readonly onKeepDraft?: () => void;
}

/** Asks who may use the expert. */
export function ExpertPublishModal({ open, onCancel, ...question }: ExpertPublishModalProps) {
  return (
    <CustomModal open={open} title={t('expert_publish_modal_title')} width={400} closeOnEscape onCancel={onCancel}>
      <Question {...question} />
    </CustomModal>
  );
}

const { Private, Published } = ExpertVisibility;

/** Begins anew with each opening. */
function Question({ chatId, editedExpertId, isBusy, ...props }: Omit<ExpertPublishModalProps, 'open' | 'onCancel'>) {
  const form = useAppSelector(selectForm);
  const present = useAppSelector(({ expert }) => expert.draftExpert?.publish_status);
  const [choice, setChoice] = useState<ExpertVisibility>(editedExpertId && present === Published ? Published : Private);
  const { isChecking, hasEqual, check } = useEqualExpert(
    editedExpertId ? { expert_id: editedExpertId } : { chat_id: chatId },
  );
  const missing = missingFields(form);
  const isForEveryone = choice === Published;
  const isRefused = missing.length > 0 || (isForEveryone && hasEqual);

  const choose = (status: ExpertVisibility) => {
    setChoice(status);
    if (status === Published) void check();
  };
  const option = (status: ExpertVisibility, label: string) => (
    <Radio value={status} className={clsx(styles.option, choice === status && styles.chosen)}>
      {label}
    </Radio>
  );
  return (
    <>
      <Radio.Group
        value={choice}
        aria-label={t('expert_publish_modal_title')}
        className={styles.options}
        onChange={({ target }) => choose(target.value as ExpertVisibility)}
      >
        {option(Private, t('expert_publish_option_only_me'))}
        {option(Published, t('expert_publish_option_store'))}
      </Radio.Group>
      <div aria-live="polite">
        {missing.length > 0 && <p className={styles.error}>{t('expert_required_fields_error', missing.join(', '))}</p>}
        {isForEveryone && hasEqual && <p className={styles.error}>{t('expert_duplicate_error')}</p>}
        {isForEveryone && <p className={styles.notice}>{t('expert_publish_privacy_notice')}</p>}
      </div>
      <div className={styles.buttons}>
        {props.onKeepDraft && (
          <Button variant="grayOutline" disabled={isBusy} onClick={props.onKeepDraft}>
            {t('expert_keep_draft_btn')}
          </Button>
        )}
        <Button
          variant="black"
          disabled={isRefused}
          loading={isBusy || isChecking}
          onClick={() => props.onConfirm(choice)}
        >
          {t('expert_publish_confirm_btn')}
        </Button>
      </div>
    </>
  );
}

function missingFields({ name, modelOption, description }: ExpertFormData): string[] {
  return [
    !name.trim() && t('general_name'),
    !modelOption && t('sub_agent_model_option'),
    !description.trim() && t('general_description'),
  ].filter((field) => field !== false);
}

/** Asks whether the community has such an expert already. The service looks again when it publishes. */
function useEqualExpert(asked: { expert_id: number } | { chat_id: number }) {
  const [isChecking, setIsChecking] = useState(false);
  const [hasEqual, setHasEqual] = useState(false);
  const check = async () => {
    setIsChecking(true);
    setHasEqual(false);
    try {
      const answer = await expertApi.checkExpertDuplicate(asked, { showToast: false });
      setHasEqual(answer.has_duplicate ?? false);
    } catch (error) {
      console.error('Failed to check duplicate:', error);
    } finally {
      setIsChecking(false);
    }
  };
  return { isChecking, hasEqual, check };
}
