import { Form } from 'antd';
import type { CronJob } from '#contract/records/schedule.ts';
import { parseCronExpression } from '#pages/base/formatting/cron-schedule.ts';
import { t } from '#pages/base/translate.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Switch } from '#pages/ui/fields/Switch.tsx';
import { CronFrequencyPicker, type TimeChanges } from './CronFrequencyPicker.tsx';
import { SCHEDULE_LIMITS } from './schedule-limits.ts';
import styles from './JobForm.module.css';

export type JobChanges = Partial<Pick<CronJob, 'job_title' | 'job_instruction' | 'notification'>> & TimeChanges;

interface JobFormProps {
  readonly job: CronJob;
  readonly typedTime: string | undefined;
  readonly faults: { readonly title: boolean; readonly instruction: boolean } | undefined;
  readonly onChange: (changes: JobChanges) => void;
}

/** What can be changed of a scheduled task. */
export function JobForm({ job, typedTime, faults, onChange }: JobFormProps) {
  const mail = useAppSelector(({ user }) => user.userMail);
  const isCustom = parseCronExpression(job.cron_expression).frequency === 'custom';
  return (
    <Form layout="vertical" component="div">
      <FormItem label={t('scheduled_edit_card_task_name')} htmlFor="schedule-title" required>
        <Input
          id="schedule-title"
          value={job.job_title}
          status={faults?.title ? 'error' : undefined}
          aria-invalid={faults?.title}
          maxLength={SCHEDULE_LIMITS.titleLength}
          showCount
          onChange={({ target }) => onChange({ job_title: target.value })}
        />
      </FormItem>
      <FormItem label={t('scheduled_edit_card_task_des')} htmlFor="schedule-instruction" required>
        <Input.TextArea
          id="schedule-instruction"
          value={job.job_instruction}
          status={faults?.instruction ? 'error' : undefined}
          aria-invalid={faults?.instruction}
          maxLength={SCHEDULE_LIMITS.instructionLength}
          showCount
          rows={6}
          onChange={({ target }) => onChange({ job_instruction: target.value })}
        />
      </FormItem>
      <FormItem label={t('scheduled_edit_card_task_time')} required>
        <CronFrequencyPicker value={job.cron_expression} typedTime={typedTime} onChange={onChange} />
        {isCustom && <p className={styles.note}>{t('scheduled_edit_card_task_time_des')}</p>}
      </FormItem>
      {!isChinaEdition() && (
        <label className={styles.mail}>
          <span>
            {t('scheduled_edit_card_email')}
            <span className={styles.note}>{t('scheduled_edit_card_email_des', mail)}</span>
          </span>
          <Switch checked={job.notification ?? false} onChange={(notification) => onChange({ notification })} />
        </label>
      )}
    </Form>
  );
}
