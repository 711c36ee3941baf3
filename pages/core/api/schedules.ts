import type { CronExecution, CronJob } from '#contract/records/schedule.ts';
import { agentOperation } from './agent-operation.ts';

type OneJob = { job_id: number };
/** The first page has no cursor. */
type Page = { cursor?: string; limit: number };
type NextPage = { has_more: boolean; next_cursor: string };

/** Tasks that the service runs at their times. */
export const scheduleApi = {
  listJobs: agentOperation<Page, { cron_jobs: CronJob[] } & NextPage>('cron/list_job'),
  getJob: agentOperation<OneJob, { cron_job: CronJob }>('cron/get_job'),
  updateJob: agentOperation<OneJob & Partial<CronJob>>('cron/update_job'),
  /** Starts a run beside those of the schedule. */
  executeNow: agentOperation<OneJob, { execution_id: number }>('cron/execute_now'),
  listExecutions: agentOperation<OneJob & Page, { executions: CronExecution[] } & NextPage>('cron/list_execution'),
};
