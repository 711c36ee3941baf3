import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './SubAgentCloseConfirm.module.css';

interface SubAgentCloseConfirmProps {
  readonly isOpen: boolean;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

/** Says that the service goes on with a new sub-agent when the dialog is closed. */
export function SubAgentCloseConfirm({ isOpen, onConfirm, onCancel }: SubAgentCloseConfirmProps) {
  return (
    <CustomModal open={isOpen} title={t('sub_agent_close_confirm_title')} width={600} closeOnEscape onCancel={onCancel}>
      <Question onConfirm={onConfirm} onCancel={onCancel} />
    </CustomModal>
  );
}

function Question({ onConfirm, onCancel }: Omit<SubAgentCloseConfirmProps, 'isOpen'>) {
  const [isLast, setIsLast] = useState(false);
  const confirm = () => {
    if (isLast) localStorage.setItem(STORAGE_KEYS.closeSubAgentWithoutReminder, 'true');
    onConfirm();
  };
  return (
    <>
      <p className={styles.text}>{t('sub_agent_close_confirm_desc')}</p>
      <div className={styles.foot}>
        <Checkbox checked={isLast} onChange={({ target }) => setIsLast(target.checked)}>
          {t('no_more_reminders')}
        </Checkbox>
        <div className={styles.buttons}>
          <Button variant="gray" onClick={onCancel}>
            {t('general_cancel')}
          </Button>
          <Button variant="black" onClick={confirm}>
            {t('general_confirm')}
          </Button>
        </div>
      </div>
    </>
  );
}
