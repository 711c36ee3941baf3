import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { DismissIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import styles from './WorkspaceTrustModal.module.css';

interface WorkspaceTrustModalProps {
  readonly open: boolean;
  readonly workspacePath: string;
  readonly onCancel: () => void;
  readonly onTrust: () => Promise<void>;
}

/** Asks before the agent gets a folder of the user's machine for good. */
export function WorkspaceTrustModal({ open, workspacePath, onCancel, onTrust }: WorkspaceTrustModalProps) {
  const [isBusy, setIsBusy] = useState(false);
  // While the dialog leaves, it still says what it was about.
  const [shownPath, setShownPath] = useState(workspacePath);
  if (open && workspacePath && workspacePath !== shownPath) setShownPath(workspacePath);

  const trust = async () => {
    setIsBusy(true);
    try {
      await onTrust();
    } catch (error) {
      console.error('Failed to trust workspace:', error);
    } finally {
      setIsBusy(false);
    }
  };

  const title = (
    <div className={styles.header}>
      <h2 className={styles.title}>{t('folder_trust_workspace_modal_title')}</h2>
      <IconButton label={t('close')} onClick={onCancel}>
        <DismissIcon size={22} />
      </IconButton>
    </div>
  );
  return (
    <CustomModal
      open={open}
      onCancel={onCancel}
      title={title}
      width={480}
      showCloseBtn={false}
      closeOnEscape
      maskClosable={false}
    >
      <p className={styles.path}>{shownPath}</p>
      <p className={styles.text}>{t('folder_trust_workspace_desc')}</p>
      <div className={styles.buttons}>
        <Button variant="white" onClick={onCancel}>
          {t('folder_trust_workspace_btn_cancel')}
        </Button>
        <Button variant="black" loading={isBusy} onClick={() => void trust()}>
          {t('folder_trust_workspace_btn_confirm')}
        </Button>
      </div>
    </CustomModal>
  );
}
