import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { parseCronExpression } from '#pages/base/formatting/cron-schedule.ts';
import { t } from '#pages/base/translate.ts';
import styles from './JobSummary.module.css';

/** What a scheduled task is called, and when it runs. */
export function JobSummary({ job }: { readonly job: CronJob }) {
  return (
    <span className={styles.lines}>
      <span className={styles.name}>
        <span className={styles.title}>{job.job_title}</span>
        {job.status === CronJobStatus.Paused && <small>{t('chat_scheduled_card_pause')}</small>}
      </span>
      <span className={styles.time}>{parseCronExpression(job.cron_expression).readableExpression}</span>
    </span>
  );
}
