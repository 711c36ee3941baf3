import { Form } from 'antd';
import { type Ref, useImperativeHandle, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/Button.tsx';
import { FormItem } from '#pages/ui/FormItem.tsx';
import { Input } from '#pages/ui/Input.tsx';
import type { FormHandle } from '../leave-form.ts';
import { removeServer } from './ask-to-delete.ts';
import { ConnectorLogo } from './ConnectorLogo.tsx';
import type { SelectedMcp } from './connector-requests.ts';
import { type CredentialField, credentialFields } from './credential-fields.ts';
import { type ConnectorValues, readValues, saveConnector } from './save-connector.ts';
import styles from './ConnectorForm.module.css';

interface ConnectorFormProps {
  readonly ref?: Ref<FormHandle>;
  readonly connector: SelectedMcp;
  readonly close: () => void;
}

export function ConnectorForm({ ref, connector, close }: ConnectorFormProps) {
  const [form] = Form.useForm<ConnectorValues>();
  const [isSaving, setIsSaving] = useState(false);
  const server = 'base_info' in connector ? connector : undefined;
  const info = 'base_info' in connector ? connector.base_info : connector;
  const isMadeInChat = !server && !('market_item_id' in connector);
  const fields = credentialFields(connector);
  useImperativeHandle(ref, () => ({ hasUnsavedChanges: () => form.isFieldsTouched() }));

  const save = async (values: ConnectorValues) => {
    setIsSaving(true);
    const isSaved = await saveConnector(connector, values);
    setIsSaving(false);
    if (isSaved) close();
  };
  const remove = server && (
    <Button type="button" variant="red" disabled={isSaving} onClick={() => removeServer(server, close)}>
      {t('confirm_delete')}
    </Button>
  );

  return (
    <Form form={form} layout="vertical" initialValues={readValues(connector)} onFinish={(values) => void save(values)}>
      <header className={styles.header}>
        <ConnectorLogo serverName={info.server_name ?? ''} />
        {!isMadeInChat && (
          <div>
            <h3>{info.exhibit_name || info.server_name}</h3>
            <p>{info.description}</p>
          </div>
        )}
      </header>
      {fields && isMadeInChat && (
        <>
          <h3 className={styles.heading}>{t('basic_information')}</h3>
          <TextField name="exhibit_name" text={t('exhibit_name')} />
          <TextField name="description" text={t('description')} placeholder={t('enter_description')} />
        </>
      )}
      {fields && <Credentials kind="env" heading={t('mcp_environment_variables')} fields={fields.env} />}
      {fields && <Credentials kind="args" heading={t('mcp_arguments')} fields={fields.args} />}
      <footer className={styles.buttons}>
        {(!remove || !fields) && (
          <Button type="button" variant="gray" disabled={isSaving} onClick={close}>
            {t('general_cancel')}
          </Button>
        )}
        {remove}
        {(!remove || fields) && (
          <Button type="submit" variant="black" loading={isSaving}>
            {t('general_confirm')}
          </Button>
        )}
      </footer>
    </Form>
  );
}

const askFor = (text: string) => `${t('please_enter')} ${text}`;

interface TextFieldProps {
  readonly name: string;
  readonly text: string;
  readonly placeholder?: string;
}

const TextField = ({ name, text, placeholder = askFor(text) }: TextFieldProps) => (
  <FormItem name={name} label={text} rules={[{ required: true, whitespace: true, message: askFor(text) }]}>
    <Input placeholder={placeholder} />
  </FormItem>
);

interface CredentialsProps {
  readonly kind: 'env' | 'args';
  readonly heading: string;
  readonly fields: readonly CredentialField[];
}

function Credentials({ kind, heading, fields }: CredentialsProps) {
  if (fields.length === 0) return null;
  return (
    <>
      <h3 className={styles.heading}>{heading}</h3>
      {fields.map(({ name, text, isRequired }) => (
        <FormItem
          key={name}
          name={[kind, name]}
          label={<span title={text}>{text}</span>}
          labelClassName={styles.label}
          rules={isRequired ? [{ required: true, whitespace: true, message: askFor(text) }] : []}
        >
          <Input.Password placeholder={askFor(text)} autoComplete="off" />
        </FormItem>
      ))}
    </>
  );
}
