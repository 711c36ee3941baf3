import { t } from '#pages/base/translate.ts';
import { type DialogProps, openDialog } from '#pages/core/store/dialogs.ts';
import { BackChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CloseIconButton } from '#pages/ui/buttons/CloseIconButton.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { ConnectorLogo } from './forms/ConnectorLogo.tsx';
import { useManagedConnectors } from './use-managed-connectors.ts';
import styles from './ManageMcpModal.module.css';

/** Deletes connectors one by one, and leads back to the connector dialog. */
export default function ManageMcpModal({ isOpen, close }: DialogProps<'manageConnectors'>) {
  const connectors = useManagedConnectors();
  const goBack = () => {
    close();
    openDialog('connectors');
  };
  const title = (
    <div className={styles.title}>
      <IconButton label={t('mcp_back')} onClick={goBack}>
        <BackChevronIcon />
      </IconButton>
      <h2>{t('manage_mcp')}</h2>
      <CloseIconButton onClick={goBack} />
    </div>
  );
  return (
    <CustomModal open={isOpen} title={title} width={600} closeOnEscape onCancel={goBack}>
      <ul className={styles.list}>
        {connectors.map(({ id, serverName, source, name, description, tag, remove }) => (
          <li key={id} className={styles.row}>
            <ConnectorLogo serverName={serverName} source={source} />
            <div className={styles.texts}>
              <h3>
                {name}
                {tag && <small className={styles.tag}>{tag}</small>}
              </h3>
              <p title={description}>{description}</p>
            </div>
            <Button variant="red" onClick={() => remove(() => connectors.length === 1 && goBack())}>
              {t('confirm_delete')}
            </Button>
          </li>
        ))}
      </ul>
    </CustomModal>
  );
}
