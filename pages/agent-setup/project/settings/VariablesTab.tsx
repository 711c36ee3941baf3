import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import { SensitiveParamsModal } from '../variables/SensitiveParamsModal.tsx';
import { SensitiveParamsModalMode, type SensitiveParamsRequest } from '../variables/variable-request.ts';
import { VariableRow } from '../variables/VariableRow.tsx';
import styles from './ProjectSettings.module.css';
import { useProjectSettings } from './use-project-settings.ts';

const { Add, Edit, Delete } = SensitiveParamsModalMode;

/** The secret variables that the agent may use. */
export function VariablesTab() {
  const { variables, save } = useProjectSettings();
  const [modal, setModal] = useState<SensitiveParamsRequest>();
  const close = () => setModal(undefined);

  return (
    <>
      <ul className={styles.rows}>
        <SettingRow title={t('variable_name')} text={t('variable_info')}>
          <Button variant="black" onClick={() => setModal({ type: Add, open: true })}>
            {t('add_variables_button')}
          </Button>
        </SettingRow>
      </ul>
      <ul className={styles.variables}>
        {Object.entries(variables).map(([key, value]) => (
          <VariableRow
            key={key}
            variable={{ key, value }}
            onEdit={(info) => setModal({ type: Edit, open: true, info })}
            onDelete={(info) => setModal({ type: Delete, open: true, info })}
          />
        ))}
      </ul>
      <SensitiveParamsModal
        modal={modal}
        existingKeys={Object.keys(variables)}
        onConfirm={close}
        onCancel={close}
        handleAdd={(added) => save({ sensitive_param: added })}
        handleEdit={(key, value) =>
          save({ sensitive_param: { ...(modal?.info && { [modal.info.key]: undefined }), [key]: value } })
        }
        handleDelete={(key) => save({ sensitive_param: { [key]: undefined } })}
      />
    </>
  );
}
