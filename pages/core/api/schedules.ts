import type { CronJob } from '#contract/records/schedule.ts';
import { agentOperation } from './agent-operation.ts';

/** Tasks that the service runs at their times. */
export const scheduleApi = {
  getJob: agentOperation<{ job_id: number }, { cron_job: CronJob }>('cron/get_job'),
};
