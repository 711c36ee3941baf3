import type { SampleRows } from './sample-row.ts';

const TODOS = [
  { id: '1', content: 'Look up the tides', status: 'completed' },
  { id: '2', content: 'Book a berth', details: 'The north quay has two left', status: 'in_progress' },
  { id: '3', content: 'Write the plan down', status: 'pending' },
];

export const agentTasks: SampleRows = () => [
  {
    names: ['TodoWrite'],
    types: ['TodoWrite', 'TodoUpdate'],
    args: { todos: TODOS },
    result: 'The list is up to date',
    shows: 'Book a berth',
  },
  { types: ['TodoRead'], args: {}, result: { todos: TODOS }, shows: 'Book a berth' },
  {
    types: ['PlanMaker'],
    args: { prompt: 'Plan a weekend in the harbour' },
    result: { task_summary: 'First the berth, then the market.' },
    shows: 'First the berth, then the market.',
  },
  {
    types: ['Researcher'],
    args: { prompt: 'Find out when the market opens' },
    result: 'At eight',
    shows: 'Find out when the market opens',
  },
  {
    types: ['Executor'],
    args: { task_step: 'Call the **harbour master**' },
    result: 'Done',
    shows: 'harbour master',
  },
  {
    types: ['ReportWriter'],
    args: { prompt: 'Write it down' },
    result: {
      task_summary: 'Two days, two things to book.',
      key_files: [{ file_path: 'weekend.md', description: 'The whole plan' }],
    },
    shows: 'Two days, two things to book.',
  },
  {
    types: ['Reflect'],
    args: { need_improve: true, improvement_points: '- Name the price of the ferry' },
    result: {},
    shows: 'Name the price of the ferry',
  },
  {
    types: ['Think'],
    args: { thought: 'The smallest boat can wait for the tide.' },
    result: {},
    shows: 'The smallest boat can wait for the tide.',
  },
  {
    types: ['MessageToAgent'],
    args: { target_agent: 'researcher_agent', message: 'Look at the **tram** as well' },
    result: 'Sent',
    shows: 'tram',
  },
  {
    names: ['create_cron_job'],
    args: { cron_expression: '0 9 * * *', job_instruction: 'Tell me the tides of the day' },
    result: { cron_job_id: 7, cron_expression: '0 9 * * *', job_instruction: 'Tell me the tides of the day' },
    shows: 'Tell me the tides of the day',
  },
];
