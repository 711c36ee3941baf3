import { useRef, type KeyboardEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import { leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { PermissionEditor, type PermissionListProps } from './PermissionEditor.tsx';
import { RemovableChip } from './RemovableChip.tsx';
import styles from './PermissionEditor.module.css';

/** The commands that run without a question. */
export function CommandAllowListEditor({ isOpen, onClose, value, onChange }: PermissionListProps) {
  const field = useRef<HTMLInputElement>(null);
  const enter = (event: KeyboardEvent<HTMLInputElement>) => {
    const { currentTarget, key, nativeEvent } = event;
    const command = currentTarget.value.trim();
    if (key !== 'Enter' || nativeEvent.isComposing || !command) return;
    event.preventDefault();
    if (!value.includes(command)) onChange({ add: [command] });
    currentTarget.value = '';
  };

  return (
    <PermissionEditor
      isOpen={isOpen}
      // What was only typed isn't taken along: the command would run unasked.
      onClose={() => leaveForm(Boolean(field.current?.value.trim()), onClose)}
      title={t('desktop_settings_cmd_allowlist_title')}
      text={t('desktop_settings_cmd_allowlist_modal_desc')}
    >
      <div role="presentation" onClick={() => field.current?.focus()}>
        <ul className={styles.box}>
          {value.map((command) => (
            <RemovableChip key={command} text={command} onDelete={() => onChange({ remove: [command] })} />
          ))}
          <li className={styles.entry}>
            <input
              ref={field}
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- whoever opens the list wants to add to it
              autoFocus
              aria-label={t('desktop_settings_cmd_allowlist_input_placeholder')}
              placeholder={t('desktop_settings_cmd_allowlist_input_placeholder')}
              onKeyDown={enter}
            />
          </li>
        </ul>
      </div>
    </PermissionEditor>
  );
}
