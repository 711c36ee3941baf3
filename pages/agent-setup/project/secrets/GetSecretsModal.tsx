import { Form } from 'antd';
import { useEffect, useId, useState } from 'react';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { toast } from '#pages/core/toast.ts';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { FormFooter } from '#pages/ui/dialogs/FormFooter.tsx';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { useUnsaved } from '#pages/ui/dialogs/use-unsaved.ts';
import type { SecretRequest } from '../access-requests.ts';
import { useAgentGoesOn } from '../use-agent-goes-on.ts';
import { SecretInput } from '../variables/SecretInput.tsx';
import styles from './GetSecretsModal.module.css';
import { saveSecrets } from './save-secrets.ts';

type Values = Readonly<Record<string, string>>;

/** Takes the secrets that an agent has asked for, and lets it go on; or those that an expert needs. */
export default function GetSecretsModal({ isOpen, request, close }: DialogProps<'secrets'>) {
  const { disabled, allRequired, initialValues = {} } = request;
  const [typed, setTyped] = useState<{ readonly question: string; readonly values: Values }>();
  const [isSaving, setIsSaving] = useState(false);
  const id = useId();

  const leave = () => {
    setTyped(undefined);
    close();
  };

  const names = askedNames(request);
  // The dialog can open by itself just as the user clicks for it: both ask the same, and what was typed stays.
  const question = JSON.stringify([request.chatId, request.expertId, names]);
  const hasTyped = typed?.question === question;
  const values = hasTyped ? typed.values : initialValues;
  useUnsaved(isOpen && hasTyped);
  const filled = names.filter((name) => values[name]);

  const { goesOn, letAgentGoOn } = useAgentGoesOn(request.chatId, leave);
  const isAnswered = isOpen && goesOn && !disabled && !hasTyped;
  useEffect(() => {
    if (isAnswered) close();
  }, [isAnswered, close]);

  const submit = async () => {
    if (allRequired && filled.length < names.length) return toast.error(t('please_fill_all_secret_keys'));
    if (filled.length === 0) return toast.error(t('please_at_least_one_secret_key'));
    setIsSaving(true);
    try {
      if (!(await saveSecrets(request, Object.fromEntries(filled.map((name) => [name, values[name] ?? '']))))) return;
      // The agent gets the names only. The dialog stays until the chat has them.
      if (request.skipSendMessage) leave();
      else await letAgentGoOn(filled.join(' '));
    } finally {
      setIsSaving(false);
    }
  };

  return (
    <CustomModal
      open={isOpen}
      title={t('tool_get_secrets')}
      width={500}
      closeOnEscape
      maskClosable={!hasTyped}
      onCancel={() => (isSaving ? toast.info(t('waiting_for_processing')) : leaveForm(hasTyped, leave))}
    >
      {names.length === 0 && <p className={styles.text}>{t('secrets_not_named')}</p>}
      <Form component={false} layout="vertical" disabled={disabled || isSaving}>
        {names.map((name, place) => (
          <FormItem key={name} label={name} htmlFor={`${id}${place}`} required={allRequired}>
            <SecretInput
              id={`${id}${place}`}
              placeholder={disabled ? undefined : `${t('please_input_secret_key')} ${name}`}
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog is there to type
              autoFocus={place === 0 && !disabled && !request.isUnasked}
              value={values[name] ?? ''}
              onPressEnter={() => {
                if (filled.length === names.length) void submit();
              }}
              onChange={({ target }) => setTyped({ question, values: { ...values, [name]: target.value } })}
            />
          </FormItem>
        ))}
      </Form>
      {!disabled && names.length > 0 && (
        <FormFooter saveText={t('submit')} isSaving={isSaving} onSave={() => void submit()} />
      )}
    </CustomModal>
  );
}

function askedNames({ message }: SecretRequest): readonly string[] {
  const keys = readToolCall(message.tool_call)?.args.secret_keys;
  return Array.isArray(keys) ? [...new Set(keys.filter((key) => typeof key === 'string' && key !== ''))] : [];
}
