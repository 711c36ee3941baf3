import { useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { type FormHandle, leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { ConnectorForm } from './ConnectorForm.tsx';

/** Adds a connector with its credentials, or changes those of one that is there. */
export default function McpSettingsModal({ isOpen, request, close }: DialogProps<'connectorSettings'>) {
  const { connector } = request;
  const form = useRef<FormHandle>(null);
  const { server_name: name } = 'base_info' in connector ? connector.base_info : connector;
  const leave = () => leaveForm(Boolean(form.current?.hasUnsavedChanges()), close);
  return (
    <CustomModal open={isOpen} title={t('mcp_settings_title')} width={600} closeOnEscape onCancel={leave}>
      <ConnectorForm key={name} ref={form} connector={connector} close={close} />
    </CustomModal>
  );
}
