import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './ConfirmDialog.module.css';

/** Something that the user should have read. */
export default function NoticeDialog({ isOpen, request, close }: DialogProps<'notice'>) {
  return (
    <CustomModal
      open={isOpen}
      title={t('notification_title')}
      size="sm"
      showCloseBtn={false}
      closeOnEscape
      onCancel={close}
    >
      <p className={styles.text}>{request.message}</p>
      <Button variant="white" className={styles.single} onClick={close}>
        {t('notification_confirm')}
      </Button>
    </CustomModal>
  );
}
