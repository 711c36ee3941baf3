import { execFileSync } from 'node:child_process';
import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { getBashOutput, killBashShell } from './background-shells.ts';
import { executeBashCommand } from './execute-command.ts';

const cwd = mkdtempSync(join(tmpdir(), 'bash-'));
beforeAll(() => {
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterAll(() => rmSync(cwd, { recursive: true }));

const run = (command: string, more: object = {}) => executeBashCommand({ command, cwd, ...more });
async function runInBackground(command: string): Promise<string> {
  const { bash_id = '', message } = await run(command, { run_in_background: true });
  expect(message).toBe(`Command started in background. Use bash_output(bash_id='${bash_id}') to check output.`);
  return bash_id;
}
/** Reads until the output has come, as a patient agent does. */
async function read(bash_id: string, filter_str?: string) {
  await sleep(400);
  return getBashOutput({ bash_id, filter_str });
}

test.each<[command: string, params: object, answer: object]>([
  ['echo one; echo; echo two >&2; cd /; pwd', {}, { success: true, stdout: 'one\n/', stderr: 'two', exit_code: undefined }],
  ['exit 3', {}, { success: false, exit_code: 3, error: undefined }],
  ['kill -KILL $$', {}, { success: false, exit_code: undefined, error: undefined }],
  ['echo $GREETING-$OSS_BUCKET-', { env: { GREETING: 'hello' } }, { stdout: 'hello--' }],
  ['sleep 0.3; echo done', { timeout: 0 }, { success: true, stdout: 'done' }],
  ['echo x', { cwd: '' }, { success: false, error: 'cwd parameter is required. Please specify the working directory.' }],
  ['echo x', { cwd: '/no/such/folder' }, { success: false, error: expect.stringContaining('ENOENT') as string }],
])('%s', async (command, params, answer) => {
  vi.stubEnv('OSS_BUCKET', 'secret');
  expect(await run(command, params)).toMatchObject({ current_directory: cwd, ...params, ...answer });
});

test('long output keeps every character, and both ends', async () => {
  const line = '汉字输出'.repeat(20);
  const { stdout } = await run(`for i in $(seq 42000); do echo "$i:${line}"; done`);
  const [start = '', note = '', end = ''] = stdout.split('\n\n');
  expect(note).toMatch(/^\.\.\. \[truncated: \d+(\.\d+)? tokens -> ~32000 tokens limit\] \.\.\.$/);
  const lines = [...start.split('\n'), ...end.split('\n')];
  expect(lines.filter((text) => text.split(':')[1] !== line)).toEqual([]);
  expect([lines[0], lines.at(-1)]).toEqual([`1:${line}`, `42000:${line}`]);
});

const isLeft = (mark: string) => execFileSync('ps', ['-A', '-o', 'args=']).toString().includes(`sleep ${mark}`);
let marks = 0;
const nextMark = () => `3${process.pid}.${++marks}`;

test.each<[what: string, command: (mark: string) => string]>([
  ['a line of commands', (mark) => `sleep ${mark}; touch went-on`],
  ['a pipe', (mark) => `sleep ${mark} | cat; touch went-on`],
  ['what outlives its shell', (mark) => `sleep ${mark} & exit`],
  ['jobs with groups of their own', (mark) => `set -m; sleep ${mark} & wait`],
  ['a session of its own', (mark) => `setsid -w sleep ${mark}`],
  ['a script that ignores signals', (mark) => `trap '' HUP TERM INT; while true; do sleep ${mark}; done`],
])('a time-out and a stop leave nothing: %s', async (_what, command) => {
  const [inFront, behind] = [nextMark(), nextMark()];
  const running = run(command(inFront), { timeout: 700 });
  const id = await runInBackground(`${command(behind)}; sleep ${behind}`.replace('exit;', 'wait;'));
  await sleep(500);
  expect([inFront, behind].filter(isLeft)).toHaveLength(2);

  const start = Date.now();
  const stopping = killBashShell(id);
  expect(await running).toMatchObject({ success: false, error: 'Command timed out after 700ms' });
  expect(await stopping).toMatchObject({ success: true, message: `Process ${id} terminated` });
  expect(Date.now() - start).toBeLessThan(6500);
  expect([inFront, behind].filter(isLeft)).toEqual([]);
  expect(existsSync(join(cwd, 'went-on'))).toBe(false);
  expect(await killBashShell(id)).toMatchObject({ success: true, message: `Process ${id} already killed` });
});

test('a background shell is read piece by piece', async () => {
  const id = await runInBackground(`echo first; echo other; printf 'Go on? '; sleep 0.8; echo yes; exit 4`);
  expect(await read(id, '^f')).toMatchObject({ stdout: 'first', stderr: '', status: 'running' });
  // What a filter left out is not lost, and a filter that is none filters nothing.
  expect(await read(id, '(')).toMatchObject({ stdout: 'first\nother\nGo on? ', status: 'running' });
  await sleep(300);
  expect(await read(id)).toMatchObject({ stdout: 'yes', status: 'failed', exit_code: 4 });
  expect(await read(id)).toMatchObject({ success: true, stdout: '' });
});

test('a background shell keeps its latest 5000 lines', async () => {
  const id = await runInBackground('seq 1 6000; sleep 0.8; seq 6001 6003');
  const { stdout } = await read(id);
  expect(stdout.split('\n')).toHaveLength(5000);
  expect(stdout).toMatch(/^1001\n/);
  await sleep(600);
  expect((await read(id)).stdout).toBe('6001\n6002\n6003');
});

test('of the shells that ended, the latest 30 are known', async () => {
  const failed = await executeBashCommand({ command: 'x', cwd: '/no/such/folder', run_in_background: true });
  const first = failed.bash_id ?? '';
  expect(await read(first)).toMatchObject({ success: true, status: 'failed' });
  for (let count = 0; count < 30; count++) await runInBackground('true');
  await vi.waitFor(() => expect(getBashOutput({ bash_id: first })).toMatchObject({ success: false, status: 'failed' }), 10_000);
  expect(getBashOutput({ bash_id: first }).error).toBe(`Process with ID ${first} not found`);
  expect(await killBashShell(first)).toMatchObject({ success: true, message: `Process ${first} not found or already terminated` });
});
