import { useState, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './TeamDialog.module.css';

interface TeamDialogProps {
  readonly isOpen: boolean;
  readonly title: string;
  readonly children: ReactNode;
  /** Tells what the user has to choose before they can confirm. */
  readonly missing?: string | false;
  /** Answers whether it was done; if not, the dialog stays. */
  readonly act: () => Promise<boolean>;
  readonly close: () => void;
}

/** Asks before somebody's place in a team changes. */
export function TeamDialog({ isOpen, title, children, missing, act, close }: TeamDialogProps) {
  const [isBusy, setIsBusy] = useState(false);
  const confirm = async () => {
    if (missing) {
      toast.error(missing);
      return;
    }
    setIsBusy(true);
    const isDone = await act();
    setIsBusy(false);
    if (isDone) close();
  };
  return (
    <CustomModal open={isOpen} title={title} width={476} showCloseBtn={false} closeOnEscape onCancel={close}>
      <div className={styles.text}>{children}</div>
      <div className={styles.buttons}>
        <Button variant="gray" disabled={isBusy} onClick={close}>
          {t('cancel')}
        </Button>
        <Button variant="black" loading={isBusy} onClick={() => void confirm()}>
          {t('general_confirm')}
        </Button>
      </div>
    </CustomModal>
  );
}
