import { useState } from 'react';
import { useNavigate } from 'react-router';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { CronJobActionMenu } from '#pages/agent-setup/schedules/CronJobActionMenu.tsx';
import { JobSummary } from '#pages/agent-setup/schedules/JobSummary.tsx';
import { FamilySessionAction } from '#pages/chat/history/family-sessions.ts';
import { changeSession } from '#pages/chat/tasks/change-session.ts';
import { scheduleApi } from '#pages/core/api/schedules.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import styles from './ScheduledTaskCard.module.css';

/** When the task runs that the open chat is one run of, and what can be done with it. */
export function ScheduledTaskCard({ jobId }: { readonly jobId: number }) {
  const loaded = useLoaded((quietly) => scheduleApi.getJob({ job_id: jobId }, quietly), [jobId]);
  const [changed, setChanged] = useState<CronJob>();
  const openRun = useOpenNewRun(jobId);
  const job = changed?.job_id === jobId ? changed : loaded.data?.cron_job;
  if (!job?.job_id || job.status === CronJobStatus.Deleted) return null;

  const change = (changes: Partial<CronJob>) => setChanged({ ...job, ...changes });
  return (
    <div className={styles.card}>
      <button
        type="button"
        className={styles.job}
        onClick={() => openDialog('scheduleEdit', { job, onSuccess: change })}
      >
        <ScheduleIcon />
        <JobSummary job={job} />
      </button>
      <CronJobActionMenu
        job={job}
        onCronJobTaskClick={openRun}
        onUpdateJob={(_id, changes) => change(changes)}
        onRemoveJob={() => change({ status: CronJobStatus.Deleted })}
      />
    </div>
  );
}

/** A run that was started from here takes the place of the open one. */
function useOpenNewRun(taskId: number) {
  const navigate = useNavigate();
  return (runId: number) =>
    void changeSession({ taskId, sessionId: runId, action: FamilySessionAction.CronJobCreate }, navigate);
}
