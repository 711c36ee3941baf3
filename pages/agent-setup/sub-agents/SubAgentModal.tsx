import { useRef, useState } from 'react';
import { t, type TextKey } from '#pages/base/translate.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { type DialogProps, openDialog } from '#pages/core/store/dialogs.ts';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { type FormHandle, leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { SubAgentCloseConfirm } from './SubAgentCloseConfirm.tsx';
import { SubAgentCreateEditModal } from './SubAgentCreateEditModal.tsx';
import { SubAgentManager } from './SubAgentManager.tsx';
import { SubAgentModalType } from './sub-agent-request.ts';
import { useMagicCreate } from './use-magic-create.ts';
import styles from './SubAgentModal.module.css';

const TITLES: Readonly<Record<SubAgentModalType, TextKey>> = {
  [SubAgentModalType.Create]: 'sub_agent_create_modal_title',
  [SubAgentModalType.Edit]: 'sub_agent_edit_modal_title',
  [SubAgentModalType.Manage]: 'sub_agent_manage_modal_title',
};

/** The user's sub-agents: the list of them, and the form of one. */
export default function SubAgentModal({ isOpen, request, close }: DialogProps<'subAgents'>) {
  const { type, subAgent } = request;
  const form = useRef<FormHandle>(null);
  const magic = useMagicCreate();
  const [isClosing, setIsClosing] = useState(false);

  const showList = () => {
    // A save may end after the dialog was closed.
    const isStillHere = appStore.getState().dialogs.subAgents === request;
    if (isStillHere) openDialog('subAgents', { type: SubAgentModalType.Manage });
  };
  const cancel = () => {
    if (type !== SubAgentModalType.Manage) leaveForm(form.current?.hasUnsavedChanges() ?? false, showList);
    else if (magic.isCreating && !localStorage.getItem(STORAGE_KEYS.closeSubAgentWithoutReminder)) setIsClosing(true);
    else close();
  };
  const closeAnyway = () => {
    setIsClosing(false);
    close();
  };

  return (
    <>
      <CustomModal
        open={isOpen}
        title={t(TITLES[type])}
        width={750}
        height="80vh"
        maskClosable={false}
        closeOnEscape
        onCancel={cancel}
        className={type === SubAgentModalType.Manage ? styles.manager : undefined}
      >
        {type === SubAgentModalType.Manage ? (
          <SubAgentManager magic={magic} />
        ) : (
          <SubAgentCreateEditModal
            key={`${type} ${subAgent?.id}`}
            ref={form}
            initialData={type === SubAgentModalType.Edit ? subAgent : undefined}
            onSubmitSuccess={showList}
            onClose={showList}
          />
        )}
      </CustomModal>
      <SubAgentCloseConfirm isOpen={isOpen && isClosing} onConfirm={closeAnyway} onCancel={() => setIsClosing(false)} />
    </>
  );
}
