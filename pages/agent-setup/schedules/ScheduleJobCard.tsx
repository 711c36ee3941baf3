import { useState } from 'react';
import type { CronJob } from '#contract/records/schedule.ts';
import { useOpenRun } from '#pages/chat/tasks/open-task.ts';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import { CollapseChevronIcon, ExpandChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { CronJobActionMenu } from './CronJobActionMenu.tsx';
import { JobSummary } from './JobSummary.tsx';
import { ScheduleRunList } from './ScheduleRunList.tsx';
import styles from './ScheduleJobCard.module.css';

interface ScheduleJobCardProps {
  readonly job: CronJob;
  readonly onUpdateJob: (jobId: number, changes: Partial<CronJob>) => void;
  readonly onRemoveJob: (jobId: number) => void;
}

/** One scheduled task; it opens to show its runs. */
export function ScheduleJobCard({ job, onUpdateJob, onRemoveJob }: ScheduleJobCardProps) {
  const [isExpanded, setIsExpanded] = useState(false);
  const openRun = useOpenRun();
  const open = (runId: number) => void openRun(job.job_id, runId);
  return (
    <li className={styles.card}>
      <div className={styles.header}>
        <button
          type="button"
          aria-expanded={isExpanded}
          className={styles.toggle}
          onClick={() => setIsExpanded(!isExpanded)}
        >
          <span className={styles.clock}>
            <ScheduleIcon />
          </span>
          <span className={styles.chevron}>{isExpanded ? <CollapseChevronIcon /> : <ExpandChevronIcon />}</span>
          <JobSummary job={job} />
        </button>
        <CronJobActionMenu job={job} onCronJobTaskClick={open} onUpdateJob={onUpdateJob} onRemoveJob={onRemoveJob} />
      </div>
      {isExpanded && (
        <div className={styles.runs}>
          <ScheduleRunList jobId={job.job_id} onCronJobTaskClick={open} />
        </div>
      )}
    </li>
  );
}
