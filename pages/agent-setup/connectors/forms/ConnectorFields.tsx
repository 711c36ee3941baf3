import { t } from '#pages/base/translate.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import type { CredentialField, CredentialFields } from './credential-fields.ts';
import styles from './ConnectorForm.module.css';

interface ConnectorFieldsProps extends CredentialFields {
  /** A connector that was made in a chat gets its name and description here. */
  readonly isNamed: boolean;
}

/** What a connector wants to know. */
export function ConnectorFields({ isNamed, env, args }: ConnectorFieldsProps) {
  const first = isNamed ? undefined : [...env, ...args][0];
  return (
    <>
      {isNamed && (
        <>
          <h3 className={styles.heading}>{t('basic_information')}</h3>
          <TextField name="exhibit_name" text={t('exhibit_name')} />
          <TextField name="description" text={t('description')} placeholder={t('enter_description')} />
        </>
      )}
      <Credentials kind="env" heading={t('mcp_environment_variables')} fields={env} first={first} />
      <Credentials kind="args" heading={t('mcp_arguments')} fields={args} first={first} />
    </>
  );
}

const askFor = (text: string) => `${t('please_enter')} ${text}`;
const required = (text: string) => [{ required: true, whitespace: true, message: askFor(text) }];

interface TextFieldProps {
  readonly name: string;
  readonly text: string;
  readonly placeholder?: string;
}

const TextField = ({ name, text, placeholder = askFor(text) }: TextFieldProps) => (
  <FormItem name={name} label={text} rules={required(text)}>
    <Input placeholder={placeholder} />
  </FormItem>
);

interface CredentialsProps {
  readonly kind: keyof CredentialFields;
  readonly heading: string;
  readonly fields: readonly CredentialField[];
  /** The user has just asked for the form: there they type. */
  readonly first?: CredentialField;
}

function Credentials({ kind, heading, fields, first }: CredentialsProps) {
  if (fields.length === 0) return null;
  return (
    <>
      <h3 className={styles.heading}>{heading}</h3>
      {fields.map((field) => (
        <FormItem
          key={field.name}
          name={[kind, field.name]}
          label={<span title={field.text}>{field.text}</span>}
          labelClassName={styles.label}
          rules={field.isRequired ? required(field.text) : []}
        >
          <Input.Password
            placeholder={askFor(field.text)}
            autoComplete="off"
            // oxlint-disable-next-line jsx-a11y/no-autofocus
            autoFocus={field === first}
          />
        </FormItem>
      ))}
    </>
  );
}
