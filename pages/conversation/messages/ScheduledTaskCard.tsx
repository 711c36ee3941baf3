import { useState } from 'react';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { parseCronExpression } from '#pages/base/cron-schedule.ts';
import { t } from '#pages/base/translate.ts';
import { scheduleApi } from '#pages/core/api/schedules.ts';
import { isRegistered } from '#pages/core/registry.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import styles from './ChatCard.module.css';

/** When the task runs that the open chat is one run of. */
export function ScheduledTaskCard({ jobId }: { readonly jobId: number }) {
  const loaded = useLoaded((quietly) => scheduleApi.getJob({ job_id: jobId }, quietly), [jobId]);
  const [edited, setEdited] = useState<CronJob>();
  const job = edited?.job_id === jobId ? edited : loaded.data?.cron_job;
  if (!job?.job_id) return null;

  const content = (
    <>
      <ScheduleIcon />
      <span className={styles.lines}>
        <span className={styles.title}>
          {job.job_title}
          {job.status === CronJobStatus.Paused && <small>{t('chat_scheduled_card_pause')}</small>}
        </span>
        <span className={styles.detail}>{parseCronExpression(job.cron_expression).readableExpression}</span>
      </span>
    </>
  );
  if (!isRegistered('dialog', 'scheduleEdit')) return <div className={styles.card}>{content}</div>;
  const edit = () =>
    openDialog('scheduleEdit', { job, onSuccess: (changes) => setEdited({ ...job, ...changes, job_id: jobId }) });
  return (
    <button type="button" className={styles.card} onClick={edit}>
      {content}
    </button>
  );
}
