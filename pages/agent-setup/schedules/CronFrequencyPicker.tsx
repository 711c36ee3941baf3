import { useState } from 'react';
import {
  buildCronExpression,
  CRON_WEEKDAY_OPTIONS,
  parseCronExpression,
} from '#pages/base/formatting/cron-schedule.ts';
import { t } from '#pages/base/translate.ts';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Select } from '#pages/ui/fields/Select.tsx';
import { TimeField } from './TimeField.tsx';
import styles from './CronFrequencyPicker.module.css';

export interface TimeChanges {
  /** Five cron fields. */
  readonly cron_expression?: string;
  /** What stands in the field of the time and is not read yet, or is no time. */
  readonly typedTime?: string | undefined;
}

interface CronFrequencyPickerProps {
  readonly value: string;
  readonly typedTime: string | undefined;
  readonly onChange: (changes: TimeChanges) => void;
}

/** Every day or every week at a time of day. Any other schedule is shown, not changed. */
export function CronFrequencyPicker({ value, typedTime, onChange }: CronFrequencyPickerProps) {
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
          onChange({ cron_expression: buildCronExpression(chosen, time, weekday) });
        }}
      />
      {frequency === 'weekly' && (
        <Select
          aria-label={t('schedule_weekday')}
          value={weekday}
          options={CRON_WEEKDAY_OPTIONS.map((day) => ({ value: day.value, label: t(day.label) }))}
          onChange={(day: string) => onChange({ cron_expression: buildCronExpression(frequency, time, day) })}
        />
      )}
      <TimeField
        value={time}
        typed={typedTime}
        onType={(text) => onChange({ typedTime: text })}
        onChange={(chosen) =>
          onChange({ cron_expression: buildCronExpression(frequency, chosen, weekday), typedTime: undefined })
        }
      />
    </div>
  );
}
