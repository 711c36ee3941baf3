import { Form } from 'antd';
import { type Ref, useId, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import type { FormHandle } from '#pages/ui/dialogs/leave-form.ts';
import { useFormHandle } from '#pages/ui/dialogs/use-unsaved.ts';
import { removeServer } from '../ask-to-delete.ts';
import { ConnectorFields } from './ConnectorFields.tsx';
import { ConnectorLogo } from './ConnectorLogo.tsx';
import type { SelectedMcp } from './connector-requests.ts';
import { credentialFields } from './credential-fields.ts';
import { type ConnectorValues, connectorValues, saveConnector } from './save-connector.ts';
import footer from '#pages/ui/dialogs/FormFooter.module.css';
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
  useFormHandle(ref, () => form.isFieldsTouched());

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
    <Form
      form={form}
      // Several forms can be open at once: it tells their fields apart.
      name={useId()}
      layout="vertical"
      initialValues={connectorValues(connector)}
      scrollToFirstError={{ focus: true }}
      onFinish={(values) => void save(values)}
    >
      <header className={styles.header}>
        <ConnectorLogo serverName={info.server_name ?? ''} source={info.type} />
        {!isMadeInChat && (
          <div>
            <h3>{info.exhibit_name || info.server_name}</h3>
            <p>{info.description}</p>
          </div>
        )}
      </header>
      {fields && <ConnectorFields isNamed={isMadeInChat} {...fields} />}
      <footer className={footer.footer}>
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
