import { useState } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { type CronJob, CronJobStatus } from '#contract/records/schedule.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { CronFrequencyPicker, type TimeChanges } from './CronFrequencyPicker.tsx';
import { ScheduleEmptyState } from './ScheduleEmptyState.tsx';
import { ScheduleJobCard } from './ScheduleJobCard.tsx';

const news: CronJob = {
  job_id: 1,
  job_title: 'Sum up the news',
  job_instruction: 'Sum up the news',
  cron_expression: '0 8 * * *',
  status: CronJobStatus.Active,
};
const JOBS: Readonly<Record<string, Partial<CronJob>>> = {
  'every day': {},
  paused: { status: CronJobStatus.Paused, cron_expression: '30 9 * * 5' },
  'with a long title': { job_title: 'Compare the prices of all ferries between the islands, and those of the trams' },
};
const TIMES = { daily: '0 8 * * *', weekly: '30 9 * * 5', custom: '0 9-17 * * 1-5' };

const nothing = () => {};

function Picker({ initial }: { readonly initial: string }) {
  const [{ cron_expression = initial, typedTime }, setTime] = useState<TimeChanges>({});
  const change = (changes: TimeChanges) => setTime((before) => ({ ...before, ...changes }));
  return <CronFrequencyPicker value={cron_expression} typedTime={typedTime} onChange={change} />;
}

export default function SchedulesDemo() {
  const [store] = useState(() => keepStore(buildStore(pageReducers)));
  return (
    <Provider store={store}>
      <MemoryRouter>
        <DemoStates>
          {Object.entries(JOBS).map(([name, job]) => (
            <DemoState key={name} name={name}>
              <ul style={{ width: 500, margin: 0, padding: 0 }}>
                <ScheduleJobCard job={{ ...news, ...job }} onUpdateJob={nothing} onRemoveJob={nothing} />
              </ul>
            </DemoState>
          ))}
          {Object.entries(TIMES).map(([name, expression]) => (
            <DemoState key={name} name={name}>
              <div style={{ width: 500 }}>
                <Picker initial={expression} />
              </div>
            </DemoState>
          ))}
          <DemoState name="none yet">
            <ScheduleEmptyState />
          </DemoState>
        </DemoStates>
      </MemoryRouter>
    </Provider>
  );
}
