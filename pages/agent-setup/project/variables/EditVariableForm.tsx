import { Form } from 'antd';
import { t } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { SecretInput } from './SecretInput.tsx';
import styles from './SensitiveParamsModal.module.css';
import type { Variable } from './variable-request.ts';
import { validFields } from './valid-fields.ts';
import { keyRules, valueRules } from './variable-rules.ts';

interface EditVariableFormProps {
  readonly variable?: Variable;
  readonly existingKeys: readonly string[];
  readonly isSaving: boolean;
  readonly onType: () => void;
  readonly onSave: (variable: Variable) => void;
}

export function EditVariableForm({ variable, existingKeys, isSaving, onType, onSave }: EditVariableFormProps) {
  const [form] = Form.useForm<Variable>();
  const isTaken = (key: string) => key !== variable?.key && existingKeys.includes(key);
  const save = async () => {
    const fields = await validFields(form);
    if (fields) onSave({ ...fields, key: fields.key.trim() });
  };

  return (
    // Without a form element Enter sends nothing.
    <Form
      form={form}
      name="variable"
      component={false}
      layout="vertical"
      disabled={isSaving}
      initialValues={variable}
      onValuesChange={onType}
    >
      <FormItem name="key" label={t('key')} rules={keyRules(isTaken)}>
        <Input placeholder={t('enter_key')} autoComplete="off" />
      </FormItem>
      <FormItem name="value" label={t('value')} rules={valueRules()}>
        {/* The new value is what the dialog is opened for. */}
        {/* oxlint-disable-next-line jsx-a11y/no-autofocus */}
        <SecretInput placeholder={t('enter_value')} autoFocus />
      </FormItem>
      <div className={styles.buttons}>
        <Button variant="black" loading={isSaving} onClick={() => void save()}>
          {t('save_variables')}
        </Button>
      </div>
    </Form>
  );
}
