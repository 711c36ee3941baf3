import { z } from 'zod';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';

export function scheduleOperations({ chats }: Cloud): Operations {
  return {
    // A scheduled task has the id of the chat that its runs belong to.
    'cron/get_job': post({ job_id: z.int().positive() }, ({ job_id }) => {
      const chat = chats.find(job_id);
      if (!chat?.is_cron_chat) throw new Refusal(`There is no scheduled task ${job_id}`);
      const [asked] = chats.messages(job_id);
      const cron_job: CronJob = {
        job_id,
        job_title: chat.chat_title ?? '',
        job_instruction: asked?.msg_content ?? '',
        cron_expression: '0 8 * * *',
        status: CronJobStatus.Active,
      };
      return { cron_job };
    }),
  };
}
