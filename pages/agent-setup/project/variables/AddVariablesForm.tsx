import { Form } from 'antd';
import { t } from '#pages/base/translate.ts';
import { AddIcon, DeleteIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { useFocusAfterRemoval } from '#pages/ui/dialogs/use-focus-after-removal.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { SecretInput } from './SecretInput.tsx';
import styles from './SensitiveParamsModal.module.css';
import type { Variable } from './variable-request.ts';
import { validFields } from './valid-fields.ts';
import { keyRules, valueRules } from './variable-rules.ts';

interface AddVariablesFormProps {
  readonly existingKeys: readonly string[];
  readonly isSaving: boolean;
  readonly onType: () => void;
  readonly onSave: (added: Record<string, string>) => void;
}

interface Fields {
  sensitive_params: Variable[];
}

const LIST = 'sensitive_params';
const EMPTY_ROW: Variable = { key: '', value: '' };

/** New variables, one in each row. */
export function AddVariablesForm({ existingKeys, isSaving, onType, onSave }: AddVariablesFormProps) {
  const [form] = Form.useForm<Fields>();
  const rows = Form.useWatch(LIST, form) ?? [];
  const keepPlace = useFocusAfterRemoval(rows.length);
  const isComplete = rows.length > 0 && rows.every(({ key, value }) => key.trim() && value);

  const isTaken = (key: string, row: number) => {
    const before = (form.getFieldValue(LIST) as Variable[]).slice(0, row);
    return existingKeys.includes(key) || before.some((other) => other.key.trim() === key);
  };
  const save = async () => {
    const fields = await validFields(form);
    if (fields) onSave(Object.fromEntries(fields[LIST].map(({ key, value }) => [key.trim(), value])));
  };

  return (
    // Without a form element Enter sends nothing.
    <Form
      form={form}
      component={false}
      disabled={isSaving}
      initialValues={{ [LIST]: [EMPTY_ROW] }}
      onValuesChange={onType}
    >
      <Form.List name={LIST}>
        {(fields, { add, remove }) => (
          <>
            <div className={styles.rows}>
              {fields.map(({ key: id, name }) => (
                <div key={id} className={styles.row}>
                  <FormItem name={[name, 'key']} rules={keyRules((key) => isTaken(key, name))}>
                    <Input
                      aria-label={t('key_name')}
                      placeholder={t('key_name')}
                      autoComplete="off"
                      // A new row is there to type.
                      // oxlint-disable-next-line jsx-a11y/no-autofocus
                      autoFocus
                    />
                  </FormItem>
                  <FormItem name={[name, 'value']} rules={valueRules()}>
                    <SecretInput aria-label={t('key_value')} placeholder={t('key_value')} />
                  </FormItem>
                  <IconButton
                    tip={t('confirm_delete')}
                    disabled={isSaving}
                    onClick={({ currentTarget }) => {
                      keepPlace(currentTarget);
                      if (fields.length > 1) remove(name);
                      else form.resetFields();
                    }}
                  >
                    <DeleteIcon color="currentColor" />
                  </IconButton>
                </div>
              ))}
            </div>
            <Button variant="white" className={styles.add} disabled={!isComplete} onClick={() => add(EMPTY_ROW)}>
              <AddIcon size={16} />
              {t('add_more_variable_butten')}
            </Button>
          </>
        )}
      </Form.List>
      <div className={styles.buttons}>
        <Button variant="black" loading={isSaving} onClick={() => void save()}>
          {t('save_variables')}
        </Button>
      </div>
    </Form>
  );
}
