import type { SampleRows } from './sample-row.ts';

export const terminal: SampleRows = () => [
  {
    names: ['bash', 'Bash'],
    types: ['Bash', 'CCBash'],
    args: { command: 'node tides.mjs --day saturday', description: 'Looks up the tides' },
    result: {
      success: true,
      stdout: 'low   06:12  0.4 m\nhigh  12:31  3.8 m\nlow   18:40  0.5 m\n',
      stderr: 'Warning: the table for next week is not out yet\n',
      exit_code: 0,
      current_directory: '/home/robin/harbour',
    },
    shows: '12:31',
  },
  {
    names: ['bash_output'],
    types: ['CCBashOutput', 'GetProcessOutput'],
    args: { bash_id: 'harbour-server' },
    result: { success: true, stdout: 'Listening on port 8080\n', stderr: '', status: 'running' },
    shows: 'Listening on port 8080',
  },
  {
    names: ['kill_shell'],
    types: ['CCKillShell'],
    args: { shell_id: 'harbour-server' },
    result: { success: true, message: 'Shell harbour-server was ended' },
    shows: 'harbour-server',
  },
  {
    types: ['StartProcess'],
    args: { process_name: 'harbour-server', command: 'npm run serve' },
    result: { output: 'Listening on port 8080' },
    shows: 'npm run serve',
  },
  { types: ['StopProcess'], args: { process_name: 'harbour-server' }, result: 'stopped', shows: 'harbour-server' },
  {
    names: ['apt_install'],
    types: ['AptInstall'],
    args: { tools: ['imagemagick', 'poppler-utils'] },
    result: 'Setting up imagemagick ...\nSetting up poppler-utils ...',
    shows: 'apt-get install -y imagemagick poppler-utils',
  },
  {
    names: ['apt_remove'],
    types: ['AptRemove'],
    args: { tools: ['imagemagick'] },
    result: 'Removing imagemagick ...',
    shows: 'apt-get remove -y imagemagick',
  },
  {
    types: ['ExecuteSql'],
    args: { query: 'select name, length from boats where length < 10' },
    result: [{ name: 'Marie', length: 8.5 }],
    shows: 'Marie',
  },
];
