import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import styles from './ShareLinkDialog.module.css';

/** Shows the link to a chat where the browser lets only the user copy it. */
export default function ShareLinkDialog({ isOpen, request, close }: DialogProps<'shareLink'>) {
  const copy = () => {
    void copyText({ content: request.link });
    close();
  };
  return (
    <CustomModal
      open={isOpen}
      title={t('share_conversation_copy_link')}
      width="min(500px, 96%)"
      closeOnEscape
      onCancel={close}
    >
      <div className={styles.content}>
        <Input
          readOnly
          aria-label={t('share_link')}
          value={request.link}
          onFocus={({ currentTarget }) => currentTarget.select()}
        />
        <Button variant="black" onClick={copy}>
          {t('share_conversation_copy_link')}
        </Button>
      </div>
    </CustomModal>
  );
}
