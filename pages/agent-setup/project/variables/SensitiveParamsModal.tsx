import { useState } from 'react';
import { t, type TextKey } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { useUnsaved } from '#pages/ui/dialogs/use-unsaved.ts';
import { AddVariablesForm } from './AddVariablesForm.tsx';
import { EditVariableForm } from './EditVariableForm.tsx';
import styles from './SensitiveParamsModal.module.css';
import { SensitiveParamsModalMode, type SensitiveParamsRequest } from './variable-request.ts';

/** The owner may need a while to save. At false the dialog stays as it is, and the owner says why. */
type Saving = void | boolean | Promise<void | boolean>;

interface SensitiveParamsModalProps {
  readonly modal: SensitiveParamsRequest | undefined;
  /** After a change has been saved; added variables come along. */
  readonly onConfirm: (added?: Record<string, string>) => void;
  readonly onCancel: () => void;
  readonly handleAdd: (added: Record<string, string>) => Saving;
  /** The key may be another one than before. */
  readonly handleEdit: (key: string, value: string) => Saving;
  readonly handleDelete: (key: string) => Saving;
  readonly existingKeys?: readonly string[];
}

const TEXTS: Readonly<Record<SensitiveParamsModalMode, Record<'title' | 'text' | 'success', TextKey>>> = {
  add: { title: 'add_variables_title', text: 'add_variables_discription', success: 'add_variables_success' },
  edit: { title: 'edit_variables_title', text: 'add_variables_discription', success: 'edit_variable_success' },
  delete: {
    title: 'delete_variables_title',
    text: 'delete_variables_discription',
    success: 'remove_variable_success',
  },
};

/** Adds, edits and deletes secret variables. It keeps none: its owner does. */
export function SensitiveParamsModal({ modal, existingKeys = [], ...owner }: SensitiveParamsModalProps) {
  const [isSaving, setIsSaving] = useState(false);
  const [hasTyped, setHasTyped] = useState(false);
  // The dialog shows the request of its opening until it has faded out; each opening begins with empty fields.
  const [opening, setOpening] = useState({ count: 0, request: modal });
  const isOpen = modal?.open ?? false;
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setOpening({ count: opening.count + 1, request: modal });
    setHasTyped(false);
  }
  useUnsaved(isOpen && hasTyped);
  const { type = SensitiveParamsModalMode.Add, info } = opening.request ?? {};
  const texts = TEXTS[type];

  const finish = async (saving: Saving, added?: Record<string, string>) => {
    setIsSaving(true);
    try {
      if ((await saving) === false) return;
    } finally {
      setIsSaving(false);
    }
    toast.success(t(texts.success));
    owner.onConfirm(added);
  };
  const cancel = () => (isSaving ? toast.info(t('waiting_for_processing')) : leaveForm(hasTyped, owner.onCancel));

  const form = {
    existingKeys,
    isSaving,
    onType: () => setHasTyped(true),
  };
  return (
    <CustomModal
      open={isOpen}
      title={t(texts.title)}
      width={600}
      closeOnEscape
      maskClosable={!hasTyped}
      onCancel={cancel}
    >
      <p className={styles.text}>{t(texts.text)}</p>
      {type === SensitiveParamsModalMode.Add && (
        <AddVariablesForm
          key={opening.count}
          {...form}
          onSave={(added) => void finish(owner.handleAdd(added), added)}
        />
      )}
      {type === SensitiveParamsModalMode.Edit && (
        <EditVariableForm
          key={opening.count}
          {...form}
          variable={info}
          onSave={({ key, value }) => void finish(owner.handleEdit(key, value))}
        />
      )}
      {type === SensitiveParamsModalMode.Delete && (
        <div className={styles.buttons}>
          <Button variant="gray" disabled={isSaving} onClick={owner.onCancel}>
            {t('general_cancel')}
          </Button>
          <Button variant="red" loading={isSaving} onClick={() => void finish(owner.handleDelete(info?.key ?? ''))}>
            {t('general_confirm')}
          </Button>
        </div>
      )}
    </CustomModal>
  );
}
