import { t } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './DraftLeaveDialog.module.css';
import type { LeaveQuestion } from './use-leaving.ts';

interface DraftLeaveDialogProps {
  readonly question?: LeaveQuestion;
  readonly isBusy: boolean;
  readonly stay: () => void;
  readonly keepDraft: () => Promise<void>;
  readonly discard: () => Promise<void>;
}

/** Asks what becomes of an expert that isn't complete yet. */
export function DraftLeaveDialog({ question, isBusy, stay, keepDraft, discard }: DraftLeaveDialogProps) {
  const changed = {
    title: t('expert_update_incomplete_modal_title'),
    text: t('expert_update_incomplete_modal_description'),
    buttons: (
      <>
        <Button variant="grayOutline" disabled={isBusy} onClick={() => void keepDraft()}>
          {t('expert_update_incomplete_leave_btn')}
        </Button>
        <Button variant="black" onClick={stay}>
          {t('expert_update_incomplete_continue_btn')}
        </Button>
      </>
    ),
  };
  const created = {
    title: t('expert_discard_modal_title'),
    text: t('expert_discard_draft_modal_description'),
    buttons: (
      <>
        <Button variant="grayOutline" disabled={isBusy} onClick={() => void discard()}>
          {t('expert_discard_and_leave_btn')}
        </Button>
        <Button variant="black" disabled={isBusy} onClick={() => void keepDraft()}>
          {t('expert_keep_draft_btn')}
        </Button>
      </>
    ),
  };
  return [
    { ...changed, isOpen: question === 'edit-incomplete' },
    { ...created, isOpen: question === 'create-incomplete' },
  ].map(({ title, text, buttons, isOpen }) => (
    <CustomModal key={title} open={isOpen} title={title} width={480} closeOnEscape onCancel={stay}>
      <p className={styles.text}>{text}</p>
      <div className={styles.buttons}>{buttons}</div>
    </CustomModal>
  ));
}
