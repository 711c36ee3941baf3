import { render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import ScheduleManagePage from './ScheduleManagePage.tsx';

const deleted: CronJob = {
  job_id: 1,
  job_title: 'News',
  job_instruction: 'Sum up the news',
  cron_expression: '0 8 * * *',
  status: CronJobStatus.Deleted,
};

test('the list goes on past deleted tasks, and ends with an empty page though the service speaks of more', async () => {
  const cursors: unknown[] = [];
  const shell = new ScriptedShell().answer(proxyBridge, {
    proxyFetch: async (_caller, { body }) => {
      await new Promise((later) => setTimeout(later));
      const { cursor } = JSON.parse(body ?? '{}') as { cursor?: string };
      cursors.push(cursor);
      const found = { cron_jobs: cursor ? [] : [deleted], has_more: true, next_cursor: `${cursors.length}` };
      const data = { base_resp: { status_code: 0, status_msg: '' }, ...found };
      return { ok: true, status: 200, statusText: '', headers: {}, data };
    },
  });
  const store = openPage(shell.globals({ serviceOrigin: 'http://127.0.0.1:9' }));
  render(
    <Provider store={store}>
      <MemoryRouter>
        <ScheduleManagePage />
      </MemoryRouter>
    </Provider>,
  );
  await expect.poll(() => screen.queryByText('Start adding schedules')).not.toBeNull();
  expect(cursors).toEqual([undefined, '1']);
});
