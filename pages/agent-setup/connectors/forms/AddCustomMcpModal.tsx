import { useRef } from 'react';
import { t } from '#pages/base/translate.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { type DialogProps, openDialog } from '#pages/core/store/dialogs.ts';
import { McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { type FormHandle, leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { CustomServerForm } from './CustomServerForm.tsx';

/** Adds a server of the user's own, by its address. */
export default function AddCustomMcpModal({ isOpen, request, close }: DialogProps<'customConnector'>) {
  const { connector } = request;
  const form = useRef<FormHandle>(null);
  // A caller that names the server has asked for it; otherwise the user is led on to all connectors.
  const leaveTo = (tab?: McpTab) => {
    // While the user signed in at the server, this dialog may have been closed.
    if (appStore.getState().dialogs.customConnector !== request) return;
    close();
    if (!connector) openDialog('connectors', { tab });
  };
  const leave = () => leaveForm(Boolean(form.current?.hasUnsavedChanges()), () => leaveTo());
  return (
    <CustomModal open={isOpen} title={t('add_mcp')} closeOnEscape onCancel={leave}>
      <CustomServerForm
        ref={form}
        connector={connector}
        onCancel={() => leaveTo()}
        onAdded={() => leaveTo(McpTab.Added)}
      />
    </CustomModal>
  );
}
