import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { desktopActions } from '#pages/core/store/slices/desktop-slice.ts';
import { Button } from '#pages/ui/Button.tsx';
import { CustomModal } from '#pages/ui/CustomModal.tsx';
import styles from './ConfirmDialog.module.css';

/** Asks before a link leads out of the application to a site that is not ours. */
export default function ExternalLinkConfirmModal() {
  const request = useAppSelector(({ desktop }) => desktop.confirmRedirectExternalLinkModalInfo);
  const dispatch = useAppDispatch();
  const close = () => dispatch(desktopActions.hideConfirmRedirectExternalLinkModal());

  const openLink = () => {
    if (request) void desktopAPI.openExternal(request.url);
    close();
  };

  return (
    <CustomModal open={Boolean(request?.visible)} title={t('external_link_modal_title')} onCancel={close} closeOnEscape>
      <p className={styles.text}>{t('external_link_modal_desc')}</p>
      <p className={styles.link} title={request?.url}>
        {request?.url}
      </p>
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
