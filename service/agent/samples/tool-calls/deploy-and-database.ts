import type { SampleRows } from './sample-row.ts';

const FUNCTION = {
  slug: 'next-tide',
  description: 'Says when the next high tide is',
  function_code: "Deno.serve(() => new Response('12:31'));\n",
};
const TABLES = [{ table_name: 'boats', columns: 'id bigint primary key,name text, length numeric' }];

export const deployAndDatabase: SampleRows = (origin) => [
  {
    names: ['deploy_tool'],
    types: ['Deploy'],
    args: { dist_dir: 'dist', project_name: 'harbour' },
    result: { website_url: `${origin}/sites/harbour-town` },
    shows: '/sites/harbour-town',
  },
  {
    names: ['init_react_project'],
    types: ['InitReactProject'],
    args: { project_name: 'harbour', target_dir: '/workspace' },
    result: 'Created',
    shows: 'harbour',
  },
  { types: ['BackendDeploy'], args: FUNCTION, result: 'Deployed', shows: 'next-tide.ts' },
  { types: ['BatchDeployEdgeFunctions'], args: { functions: [FUNCTION] }, result: 'Deployed', shows: 'next-tide' },
  {
    types: ['BatchCreateTables', 'CreateTable'],
    args: { tables: TABLES },
    result: [{ table_name: 'boats', message: 'Table boats was created' }],
    shows: 'Table boats was created',
  },
  {
    types: ['CreateBucket'],
    args: {
      bucket_name: 'photos',
      allowed_mime_types: ['image/png', 'image/jpeg'],
      file_size_limit: 5_242_880,
      is_public: true,
    },
    result: { success: true },
    shows: 'CREATE BUCKET "photos"',
  },
  {
    types: ['ApplyMigration'],
    args: { name: 'add_boats', query: 'alter table boats add column flag text' },
    result: 'The column **flag** was added.',
    shows: 'flag',
  },
  {
    types: ['GetLogs'],
    args: { service: 'auth' },
    result: [{ time: '12:31', message: 'Robin signed in' }],
    shows: 'Robin signed in',
  },
];
