import { useState } from 'react';
import { SensitiveParamsModal } from '#pages/agent-setup/project/variables/SensitiveParamsModal.tsx';
import {
  SensitiveParamsModalMode,
  type SensitiveParamsRequest,
} from '#pages/agent-setup/project/variables/variable-request.ts';
import { t } from '#pages/base/translate.ts';
import { AddIcon, DeleteIcon, EditIcon } from '#pages/icons/action-icons.tsx';
import { KeyIcon } from '#pages/icons/app-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import type { EnvironmentVariable } from '../draft-form.ts';
import box from './ExpertCapabilitiesSection.module.css';
import styles from './VariableBox.module.css';

interface VariableBoxProps {
  readonly variables: readonly EnvironmentVariable[];
  readonly onChange: (variables: EnvironmentVariable[]) => void;
  readonly disabled: boolean;
}

const { Add, Edit, Delete } = SensitiveParamsModalMode;

/** The names of the expert's variables. Their values are secrets, and shown only in the dialog. */
export function VariableBox({ variables, onChange, disabled }: VariableBoxProps) {
  const [request, setRequest] = useState<SensitiveParamsRequest>();
  const ask = (type: SensitiveParamsModalMode, info?: EnvironmentVariable) => {
    if (!disabled) setRequest({ type, info, open: true });
  };
  const close = () => setRequest(undefined);

  return (
    <div className={box.box}>
      {variables.length === 0 ? (
        <span className={box.empty}>{t('expert_config_env_vars_empty')}</span>
      ) : (
        <ul className={styles.list}>
          {variables.map((variable) => (
            <li key={variable.key} className={styles.row}>
              <KeyIcon />
              <span className={styles.key}>{variable.key}</span>
              {!disabled && (
                <span className={styles.actions}>
                  <IconButton
                    tip={t('edit')}
                    label={`${t('edit')} ${variable.key}`}
                    onClick={() => ask(Edit, variable)}
                  >
                    <EditIcon size={16} />
                  </IconButton>
                  <IconButton
                    tip={t('delete')}
                    label={`${t('delete')} ${variable.key}`}
                    onClick={() => ask(Delete, variable)}
                  >
                    <DeleteIcon size={16} />
                  </IconButton>
                </span>
              )}
            </li>
          ))}
        </ul>
      )}
      <IconButton tip={t('add_variables_title')} disabled={disabled} onClick={() => ask(Add)}>
        <AddIcon />
      </IconButton>
      <SensitiveParamsModal
        modal={request}
        existingKeys={variables.map(({ key }) => key)}
        onConfirm={close}
        onCancel={close}
        handleAdd={(added) =>
          onChange([...variables, ...Object.entries(added).map(([key, value]) => ({ key, value }))])
        }
        handleEdit={(key, value) =>
          onChange(variables.map((variable) => (variable.key === request?.info?.key ? { key, value } : variable)))
        }
        handleDelete={(key) => onChange(variables.filter((variable) => variable.key !== key))}
      />
    </div>
  );
}
