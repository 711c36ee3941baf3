import { TimePicker } from 'antd';
import type { Dayjs } from 'dayjs';
import { type ComponentProps, createContext, type KeyboardEvent, use, useState } from 'react';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import { readTime } from './read-time.ts';
import styles from './TimeField.module.css';

interface TimeFieldProps {
  readonly value: Dayjs;
  /** A text that was typed and is no time, or not yet. */
  readonly typed: string | undefined;
  readonly onType: (text: string) => void;
  readonly onChange: (time: Dayjs) => void;
}

/** A time of day, picked from a list or typed; what was typed is read when the field is left. */
export function TimeField({ value, typed, onType, onChange }: TimeFieldProps) {
  const [isOpen, setIsOpen] = useState(false);
  const [isTyping, setIsTyping] = useState(false);
  const isWrong = typed !== undefined && !isTyping;

  const read = () => {
    setIsTyping(false);
    const time = typed === undefined ? undefined : readTime(typed);
    if (time) onChange(value.hour(time.hour).minute(time.minute));
  };
  const handleKey = (event: KeyboardEvent) => {
    if (event.key === 'Enter' && isTyping) {
      event.preventDefault();
      setIsOpen(false);
      read();
    }
    if (event.key !== 'Escape' || !isOpen) return;
    // The list of times, not the dialog.
    event.preventDefault();
    setIsOpen(false);
  };
  const type = (text: string) => {
    setIsTyping(true);
    onType(text);
  };
  return (
    <div>
      <TypedText value={{ text: typed, type }}>
        <TimePicker
          aria-label={t('schedule_time')}
          aria-invalid={isWrong}
          className={styles.time}
          classNames={{ popup: { root: styles.times } }}
          status={isWrong ? 'error' : undefined}
          value={value}
          format={isChineseLanguage(getLanguage()) ? 'A hh:mm' : 'hh:mm A'}
          use12Hours
          allowClear={false}
          needConfirm={false}
          previewValue={false}
          // Below the field are the dialog's buttons.
          placement="topLeft"
          open={isOpen}
          components={FIELD}
          onOpenChange={setIsOpen}
          onKeyDown={handleKey}
          onBlur={read}
          // Each click counts at once: the next one may be on "Confirm".
          onCalendarChange={(chosen) => !Array.isArray(chosen) && chosen && onChange(chosen)}
        />
      </TypedText>
      {isWrong && (
        <p role="alert" className={styles.wrong}>
          {t('schedule_time_wrong')}
        </p>
      )}
    </div>
  );
}

const TypedText = createContext<{ readonly text: string | undefined; readonly type: (text: string) => void }>({
  text: undefined,
  type: () => {},
});

/** Keeps the letters from the picker, which would read them one by one: "03:10 PM" became 3:10 AM. */
function TypedField({ value, onChange: _read, ...rest }: ComponentProps<'input'>) {
  const { text, type } = use(TypedText);
  return <input {...rest} value={text ?? value} onChange={({ target }) => type(target.value)} />;
}
const FIELD = { input: TypedField };
