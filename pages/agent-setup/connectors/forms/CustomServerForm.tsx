import { Form } from 'antd';
import { type KeyboardEvent, type Ref, useId, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import type { FormHandle } from '#pages/ui/dialogs/leave-form.ts';
import { useFormHandle } from '#pages/ui/dialogs/use-unsaved.ts';
import type { SelectedMcp } from './connector-requests.ts';
import { type ServerValues, useAddServer } from './use-add-server.ts';
import footer from '#pages/ui/dialogs/FormFooter.module.css';
import styles from './ConnectorForm.module.css';

const WEB_ADDRESS = /^https?:\/\/[^\s/$.?#].[^\s]*$/i;

const trim = (text: string | undefined) => text?.trim();

interface CustomServerFormProps {
  readonly ref?: Ref<FormHandle>;
  readonly connector?: SelectedMcp;
  readonly onCancel: () => void;
  readonly onAdded: () => void;
}

export function CustomServerForm({ ref, connector = {}, onCancel, onAdded }: CustomServerFormProps) {
  const { isTeamUser, canManageConnectors } = useWorkspace();
  const mayAdd = !isTeamUser || canManageConnectors;
  const [form] = Form.useForm<ServerValues>();
  const isValid = Form.useWatch(({ name, mcpServerUrl }: Partial<ServerValues>) => {
    return Boolean(name?.trim()) && WEB_ADDRESS.test(mcpServerUrl?.trim() ?? '');
  }, form);
  const [isSaving, setIsSaving] = useState(false);
  const add = useAddServer(isTeamUser, onAdded);
  useFormHandle(ref, () => form.isFieldsTouched());
  const given = 'base_info' in connector ? connector.base_info : connector;

  const save = async (values: ServerValues) => {
    if (isSaving || !mayAdd) return;
    setIsSaving(true);
    await add(values).catch((error: unknown) => {
      console.error('Failed to add a server:', error);
      toast.error(t('add_mcp_failed'));
    });
    setIsSaving(false);
  };
  // The button may not yet know that the form is complete.
  const submit = (event: KeyboardEvent) => {
    event.preventDefault();
    form.submit();
  };

  const askFor = (text: string) => `${t('please_enter')} ${text}`;
  return (
    <Form
      form={form}
      // Several forms can be open at once: it tells their fields apart.
      name={useId()}
      layout="vertical"
      initialValues={{ name: given.server_name, mcpServerUrl: given.base_url }}
      scrollToFirstError={{ focus: true }}
      onFinish={(values) => void save(values)}
    >
      <p className={styles.tip}>
        {t('custom_mcp_tips')}
        {isTeamUser && ` ${t('custom_mcp_team_tips')}`}
      </p>
      <FormItem
        name="name"
        label={t('custom_mcp_name')}
        rules={[{ required: true, whitespace: true, message: askFor(t('custom_mcp_name')) }]}
      >
        <Input
          placeholder={t('enter_custom_mcp_name')}
          // The user has just asked for the form.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus
          onPressEnter={submit}
        />
      </FormItem>
      <FormItem
        name="mcpServerUrl"
        label={t('mcp_server_url_label')}
        rules={[
          { required: true, message: askFor(t('mcp_server_url')) },
          { pattern: WEB_ADDRESS, transform: trim, message: t('invalid_url_format') },
        ]}
      >
        <Input placeholder={t('mcp_server_url')} onPressEnter={submit} />
      </FormItem>
      <footer className={footer.footer}>
        {!mayAdd && <p className={styles.refusal}>{t('no_team_market_mcp_added')}</p>}
        <Button type="button" variant="gray" disabled={isSaving} onClick={onCancel}>
          {t('cancel')}
        </Button>
        {mayAdd && (
          <Button type="submit" variant="black" disabled={!isValid} loading={isSaving}>
            {t('confirm')}
          </Button>
        )}
      </footer>
    </Form>
  );
}
