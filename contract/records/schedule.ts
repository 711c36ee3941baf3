export const CronJobStatus = { Active: 1, Paused: 2, Deleted: 3 } as const;
export type CronJobStatus = (typeof CronJobStatus)[keyof typeof CronJobStatus];

/** A task that the service runs at its times. */
export interface CronJob {
  /** Also the id of the parent chat of its runs. */
  job_id: number;
  job_title: string;
  job_instruction: string;
  /** Five fields: minute, hour, day of month, month, day of week. */
  cron_expression: string;
  status: CronJobStatus;
  /** Whether the user gets an e-mail about updates. */
  notification?: boolean;
}

export interface CronExecution {
  /** The id of the run's chat. */
  execution_id: number;
  execution_title?: string;
}
