import { useState, type KeyboardEvent } from 'react';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { EditLineIcon } from '#pages/icons/action-icons.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { formatShortcutForDisplay, readShortcut } from './shortcut.ts';
import { validateShortcut } from './shortcut-conflicts.ts';

interface ShortcutRecorderProps {
  readonly label: string;
  readonly value?: string;
  readonly onChange: (shortcut: string) => void;
}

/** Takes the combination that the user presses in it; leaving the field saves it. */
export function ShortcutRecorder({ label, value, onChange }: ShortcutRecorderProps) {
  const [isRecording, setIsRecording] = useState(false);
  const [recorded, setRecorded] = useState('');

  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    const { key, ctrlKey, altKey, metaKey, currentTarget } = event;
    const isPlain = !ctrlKey && !altKey && !metaKey;
    if (isPlain && key === 'Enter') return currentTarget.blur();
    // The ways out stay open: to the next control, and with nothing recorded out of the dialog.
    if (isPlain && (key === 'Tab' || (key === 'Escape' && !recorded))) return;
    event.preventDefault();
    event.stopPropagation();
    if (isPlain && key === 'Escape') setRecorded('');
    else setRecorded(readShortcut(event) ?? recorded);
  };

  const save = () => {
    setIsRecording(false);
    setRecorded('');
    if (!recorded) return;
    const { success, error } = validateShortcut(recorded);
    if (success) {
      onChange(recorded);
      return;
    }
    console.error(error);
    toast.error(t('desktop_settings_shortcut_error_msg'));
  };

  return (
    <Input
      readOnly
      aria-label={label}
      style={{ width: 150 }}
      placeholder={t('desktop_settings_shortcut_placeholder')}
      value={formatShortcutForDisplay(isRecording ? recorded : value)}
      suffix={<EditLineIcon />}
      onFocus={() => setIsRecording(true)}
      onKeyDown={press}
      onBlur={save}
    />
  );
}
