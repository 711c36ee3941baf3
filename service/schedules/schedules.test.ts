import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ChatStatus } from '#contract/records/chat.ts';
import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { CronJobStatus } from '#contract/records/schedule.ts';
import { TestClient } from '../server/test-client.ts';
import { INSTANT, type Service, startService } from '../start-service.ts';

let dataDir: string;
let service: Service;
let page: TestClient;

async function start() {
  service = await startService({ dataDir, pace: INSTANT });
  page = new TestClient(service.origin, service.signIn().accessToken);
  await page.listen();
}

async function stop() {
  page.close();
  await service.close();
}

/** A time of this machine, as a cron expression means it. */
const at = (hour: number, minute = 0, day = 4) => new Date(2030, 5, day, hour, minute, 30);

const runsOf = async (job_id: number) => {
  const { executions } = await page.post('cron/list_execution', { job_id });
  return executions.map((run: { execution_title: string }) => run.execution_title);
};

async function schedule(text: string, choices: object = {}): Promise<number> {
  const { chat_id } = await page.post('chat/send_msg', { text, chat_type: 2, ...choices });
  await page.heard((event) => event.chat_id === chat_id && event.status_info?.status === ChatStatus.Finished);
  return chat_id;
}

beforeEach(async () => {
  // At eight by the machine's own clock the tasks would start by themselves.
  vi.useFakeTimers({ now: at(7), toFake: ['Date'] });
  dataDir = await mkdtemp(join(tmpdir(), 'schedules-'));
  await start();
});
afterEach(async () => {
  await stop();
  await rm(dataDir, { recursive: true });
  vi.useRealTimers();
});

test('a sentence becomes a task that runs once at its minute, and its run is news', async () => {
  const job = await schedule('Every morning at 8, sum up the news');
  const { cron_jobs } = await page.post('cron/list_job', {});
  expect(cron_jobs).toEqual([
    {
      job_id: job,
      job_title: 'Sum up the news',
      job_instruction: 'Sum up the news',
      cron_expression: '0 8 * * *',
      status: CronJobStatus.Active,
      notification: true,
    },
  ]);
  const unread = async () => (await page.post('chat/mget_unread_session', { chat_ids: [job] })).unread_session_list;
  expect(await unread()).toEqual({ [job]: [] });

  service.setClock(at(7, 59));
  expect(await runsOf(job)).toEqual([]);
  service.setClock(at(8));
  service.setClock(at(8));
  expect(await runsOf(job)).toEqual(['2030-06-04 08:00']);
  const isRunEnd = ({ chat_id = 0, status_info: info }: (typeof page.events)[number]) =>
    chat_id > job && info?.status === ChatStatus.Finished;
  await page.heard(isRunEnd);
  expect((await unread())[job]).toHaveLength(1);
});

test.each([
  ['Every morning at 8, fail', ChatStatus.Error],
  ['Every morning at 8, ask me a question', ChatStatus.WaitInput],
])('%s: the run is news too', async (text, status) => {
  const job = await schedule(text);
  service.setClock(at(8));
  await page.heard(({ chat_id = 0, status_info: info }) => chat_id > job && info?.status === status);
  const { unread_session_list: unread } = await page.post('chat/mget_unread_session', { chat_ids: [job] });
  expect(unread[job]).toMatchObject([{ chat_status: status }]);
});

test('a run has the expert of its task', async () => {
  const [expert] = service.cloud.experts.all();
  const as = { expert_ids: [expert?.id], expert_usage_mode: ExpertUsageMode.Using };
  const job = await schedule('Every morning at 8, plan a walk', as);
  const { execution_id: run } = await page.post('cron/execute_now', { job_id: job });
  await page.heard((event) => event.chat_id === run && event.status_info?.status === ChatStatus.Finished);
  expect(service.cloud.chats.messages(run).at(-1)?.msg_content).toContain(`**${expert?.name}** here`);
});

test('missed and paused times are skipped, also after a restart', async () => {
  const job = await schedule('每天早上 8 点总结新闻');
  await stop();
  await start();
  service.setClock(at(9));
  expect(await runsOf(job)).toEqual([]);
  await page.post('cron/update_job', { job_id: job, status: CronJobStatus.Paused });
  service.setClock(at(8, 0, 5));
  expect(await runsOf(job)).toEqual([]);
  await page.post('cron/update_job', { job_id: job, status: CronJobStatus.Active, cron_expression: '30 9 * * *' });
  service.setClock(at(9, 30, 5));
  expect(await runsOf(job)).toEqual(['2030-06-05 09:30']);

  const change = page.post('cron/update_job', { job_id: job, cron_expression: '61 9 * * *' });
  await expect(change).rejects.toThrow('no time that comes');
  await page.post('chat/delete_chat', { chat_id: job });
  expect((await page.post('cron/list_job', {})).cron_jobs).toEqual([]);
});
