import { z } from 'zod';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { isExpression, type ScheduledChat } from '../schedules/schedules.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post } from '../server/operation.ts';

/** A scheduled task has the id of the chat that its runs belong to. */
const jobId = z.int().positive();
const page = { cursor: z.coerce.number().nullish(), limit: z.int().positive().default(20) };

const toCronJob = ({ chat_id, chat_title, schedule }: ScheduledChat): CronJob => ({
  job_id: chat_id,
  job_title: chat_title ?? '',
  job_instruction: schedule.instruction,
  cron_expression: schedule.expression,
  status: schedule.isPaused ? CronJobStatus.Paused : CronJobStatus.Active,
  notification: schedule.notification ?? false,
});

/** One page of what is newest, and where the next one begins. */
function cut<Row extends { chat_id: number }>(rows: readonly Row[], after: number | null | undefined, limit: number) {
  const left = rows.filter(({ chat_id: id }) => !after || id < after);
  const shown = left.slice(0, limit);
  const has_more = left.length > shown.length;
  return { shown, has_more, next_cursor: has_more ? String(shown.at(-1)?.chat_id) : '' };
}

export function scheduleOperations({ chats, feed, schedules, workspaces }: Cloud): Operations {
  return {
    'cron/list_job': post(page, ({ cursor, limit }) => {
      const workspaceId = workspaces.currentId;
      const all = chats.scheduled().filter((chat) => (chat.workspaceId ?? 0) === workspaceId);
      const { shown, ...next } = cut(all, cursor, limit);
      return { cron_jobs: shown.map(toCronJob), ...next };
    }),
    'cron/get_job': post({ job_id: jobId }, (body) => ({ cron_job: toCronJob(schedules.find(body.job_id)) })),
    'cron/update_job': post(
      {
        job_id: jobId,
        status: z.literal([CronJobStatus.Active, CronJobStatus.Paused]).optional(),
        job_title: z.string().trim().min(1).max(50).optional(),
        job_instruction: z.string().trim().min(1).max(8000).optional(),
        cron_expression: z.string().refine(isExpression, 'This is no time that comes').optional(),
        notification: z.boolean().optional(),
      },
      (body) => {
        const { chat_title: title, schedule } = schedules.find(body.job_id);
        const {
          job_title = title ?? '',
          job_instruction: instruction = schedule.instruction,
          cron_expression: expression = schedule.expression,
          notification = schedule.notification,
        } = body;
        const isPaused = body.status ? body.status === CronJobStatus.Paused : schedule.isPaused;
        chats.update(body.job_id, { schedule: { ...schedule, instruction, expression, notification, isPaused } });
        if (job_title !== title) feed.title(body.job_id, job_title);
      },
    ),
    'cron/execute_now': post({ job_id: jobId }, (body) => ({ execution_id: schedules.run(body.job_id).chat_id })),
    'cron/list_execution': post({ job_id: jobId, ...page }, ({ job_id, cursor, limit }) => {
      const runs = chats.family(schedules.find(job_id).chat_id).filter((chat) => chat.chat_id !== job_id);
      const { shown, ...next } = cut(runs.toReversed(), cursor, limit);
      const executions = shown.map(({ chat_id, chat_title }) => ({
        execution_id: chat_id,
        execution_title: chat_title,
      }));
      return { executions, ...next };
    }),
  };
}
