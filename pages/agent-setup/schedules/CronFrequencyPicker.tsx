import { TimePicker } from 'antd';
import type { Dayjs } from 'dayjs';
import { type KeyboardEvent, useState } from 'react';
import { buildCronExpression, CRON_WEEKDAY_OPTIONS, parseCronExpression } from '#pages/base/cron-schedule.ts';
import { getLanguage, isChineseLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import { Input } from '#pages/ui/Input.tsx';
import { Select } from '#pages/ui/Select.tsx';
import styles from './CronFrequencyPicker.module.css';

interface CronFrequencyPickerProps {
  /** Five cron fields. */
  readonly value: string;
  readonly onChange: (expression: string) => void;
}

/** Every day or every week at a time of day. Any other schedule is shown, not changed. */
export function CronFrequencyPicker({ value, onChange }: CronFrequencyPickerProps) {
  const { frequency, time, weekday: chosenDay, readableExpression } = parseCronExpression(value);
  const [lastDay, setLastDay] = useState('1');
  const weekday = chosenDay ?? lastDay;

  if (frequency === 'custom' || !time) {
    const options = [{ value: 'custom', label: t('schedule_custom') }];
    return (
      <div className={styles.row}>
        <Select aria-label={t('schedule_frequency')} disabled value="custom" options={options} />
        <Input
          aria-label={t('scheduled_edit_card_task_time')}
          title={readableExpression}
          className={styles.sentence}
          disabled
          value={readableExpression}
        />
      </div>
    );
  }
  return (
    <div className={styles.row}>
      <Select
        aria-label={t('schedule_frequency')}
        value={frequency}
        options={[
          { value: 'daily', label: t('schedule_daily') },
          { value: 'weekly', label: t('schedule_weekly') },
        ]}
        onChange={(chosen: 'daily' | 'weekly') => {
          setLastDay(weekday);
          onChange(buildCronExpression(chosen, time, weekday));
        }}
      />
      {frequency === 'weekly' && (
        <Select
          aria-label={t('schedule_weekday')}
          value={weekday}
          options={CRON_WEEKDAY_OPTIONS.map((day) => ({ value: day.value, label: t(day.label) }))}
          onChange={(day: string) => onChange(buildCronExpression(frequency, time, day))}
        />
      )}
      <TimeField value={time} onChange={(chosen) => onChange(buildCronExpression(frequency, chosen, weekday))} />
    </div>
  );
}

interface TimeFieldProps {
  readonly value: Dayjs;
  readonly onChange: (time: Dayjs) => void;
}

function TimeField({ value, onChange }: TimeFieldProps) {
  const [isOpen, setIsOpen] = useState(false);
  const closeList = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !isOpen) return;
    // The list of times, not the dialog.
    event.preventDefault();
    setIsOpen(false);
  };
  return (
    <div role="presentation" onKeyDown={closeList}>
      <TimePicker
        aria-label={t('schedule_time')}
        className={styles.time}
        classNames={{ popup: { root: styles.times } }}
        value={value}
        format={isChineseLanguage(getLanguage()) ? 'A hh:mm' : 'hh:mm A'}
        use12Hours
        allowClear={false}
        needConfirm={false}
        open={isOpen}
        onOpenChange={setIsOpen}
        // Each click counts at once: the next one may be on "Confirm".
        onCalendarChange={(chosen) => !Array.isArray(chosen) && chosen && onChange(chosen)}
      />
    </div>
  );
}
