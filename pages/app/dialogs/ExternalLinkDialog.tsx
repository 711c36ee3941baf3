import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import styles from './ConfirmDialog.module.css';

/**
 * As browsers write it, so that no letter looks like another one or turns the text around. What stands before an "@" could
 * pass for the site.
 */
function toPlainAddress(address: string): string {
  const url = URL.parse(address);
  if (!url) return address;
  url.username = url.password = '';
  return url.href;
}

/** Asks before a link leads out of the application to a site that is not ours. */
export default function ExternalLinkDialog({ isOpen, request: { url }, close }: DialogProps<'externalLink'>) {
  const openLink = () => {
    // The button can be clicked once more while the dialog fades out.
    if (isOpen) void desktopAPI.openExternal(url);
    close();
  };

  return (
    <CustomModal open={isOpen} title={t('external_link_modal_title')} onCancel={close} closeOnEscape>
      <p className={styles.text}>{t('external_link_modal_desc')}</p>
      <p className={styles.link}>{toPlainAddress(url)}</p>
      <div className={styles.buttons}>
        <Button variant="gray" onClick={close}>
          {t('general_cancel')}
        </Button>
        <Button variant="black" onClick={openLink}>
          {t('external_link_modal_btn')}
        </Button>
      </div>
    </CustomModal>
  );
}
