import { execFileSync } from 'node:child_process';
import { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { getBashOutput, killBashShell } from './background-shells.ts';
import { executeBashCommand } from './execute-command.ts';
import { endForegroundCommands, stopForegroundCommands } from './foreground-commands.ts';
import { resetShellInfoCache } from './shell-info.ts';
import { startAccount } from './stop-all-commands.ts';

const cwd = mkdtempSync(join(tmpdir(), 'bash-'));
beforeAll(() => {
  // The profile of whoever runs the tests has no part in them.
  vi.stubEnv('HOME', cwd);
  vi.stubEnv('OSS_BUCKET', 'secret');
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterAll(() => rmSync(cwd, { recursive: true }));

const startTimer = setTimeout;
/** Lets the timer of this length end now: a command is stopped when it runs, however long the machine takes to start it. */
const end = (length: number) => timers.get(length)?.();
const timers = new Map<number, () => void>();
vi.stubGlobal('setTimeout', (act: (...args: unknown[]) => void, length: number, ...args: unknown[]) => {
  timers.set(length, () => act(...args));
  return startTimer(act, length, ...args);
});

const run = (command: string, more: object = {}) => executeBashCommand({ command, cwd, ...more });
async function runInBackground(command: string): Promise<string> {
  const { bash_id = '', message } = await run(command, { run_in_background: true });
  expect(message).toBe(`Command started in background. Use bash_output(bash_id='${bash_id}') to check output.`);
  return bash_id;
}
/** Waits for a step of a command, and for what it wrote before: that was sent, but perhaps not read yet. */
async function fileAt(name: string) {
  await vi.waitFor(() => expect(existsSync(join(cwd, name))).toBe(true));
  await nextTurn();
  await nextTurn();
}
/** A step that waits for the test. */
const await_ = (name: string) => `until [ -e ${name} ]; do sleep 0.02; done`;

const NO_FOLDER = 'cwd parameter is required. Please specify the working directory.';
test.each<[command: string, params: object, answer: object]>([
  ['echo one; echo; echo two >&2; cd /; pwd', {}, { success: true, stdout: 'one\n/', stderr: 'two' }],
  ['(exit 3)', {}, { success: false, exit_code: 3 }],
  ['kill -KILL $$', {}, { success: false, error: 'Command was ended by SIGKILL' }],
  [
    'echo of the home folder; pwd',
    { cwd: '~' },
    { success: true, stdout: `of the home folder\n${cwd}`, current_directory: cwd },
  ],
  ['echo $GREETING-$OSS_BUCKET-', { env: { GREETING: 'hello' } }, { success: true, stdout: 'hello--' }],
  ['sleep 0.3; echo done', { timeout: 0 }, { success: true, stdout: 'done' }],
  ['read answer; cat; echo nobody answers', {}, { success: true, stdout: 'nobody answers' }],
  ['echo no folder', { cwd: '' }, { success: false, current_directory: '', error: NO_FOLDER }],
  [
    'echo lost folder',
    { cwd: '/lost' },
    { success: false, current_directory: '/lost', error: 'Working folder not found: /lost' },
  ],
])('%s', async (command, params, answer) => {
  const common = { stdout: '', stderr: '', current_directory: cwd, duration: expect.any(Number) as number };
  expect(await run(command, params)).toEqual({ ...common, ...answer });
});

test('a command can be too long for the system', async () => {
  const error = 'The command is too long; write it to a file first';
  expect(await run(`echo ${'long '.repeat(400_000)}`)).toMatchObject({ success: false, error });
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

const isLeft = (mark: string) =>
  execFileSync('ps', ['-A', '-o', 'args=']).toString().split('\n').includes(`sleep ${mark}`);
let marks = 0;
const nextMark = () => `3${process.pid}.${++marks}`;
const nextTimeout = () => 100_000 + ++marks;

test.concurrent.each<[what: string, command: (mark: string) => string]>([
  ['a line of commands', (mark) => `sleep ${mark}; touch went-on`],
  ['a pipe', (mark) => `sleep ${mark} | cat; touch went-on`],
  ['jobs with groups of their own', (mark) => `set -m; sleep ${mark} & wait`],
  ['a session of its own', (mark) => `setsid -w sleep ${mark}`],
  ['a script that ignores signals', (mark) => `trap '' HUP TERM INT; while true; do sleep ${mark}; done`],
])('a time-out and a stop leave nothing: %s', async (_what, command) => {
  const [inFront, behind] = [nextMark(), nextMark()];
  const timeout = nextTimeout();
  const running = run(command(inFront), { timeout });
  const id = await runInBackground(command(behind));
  await vi.waitFor(() => expect([inFront, behind].filter(isLeft)).toHaveLength(2));

  end(timeout);
  const stopping = killBashShell(id);
  expect(await running).toMatchObject({ success: false, error: `Command timed out after ${timeout}ms` });
  expect(await stopping).toMatchObject({ success: true, message: `Process ${id} terminated` });
  expect([inFront, behind].filter(isLeft)).toEqual([]);
  expect(existsSync(join(cwd, 'went-on'))).toBe(false);
  expect(await killBashShell(id)).toMatchObject({ success: true, message: `Process ${id} already killed` });
});

test('when the application quits, its commands end, and background shells go on', async () => {
  const [willing, stubborn, behind] = [nextMark(), nextMark(), nextMark()];
  const running = [run(`sleep ${willing}`), run(`trap '' HUP TERM; sleep ${stubborn}; sleep ${stubborn}`)];
  const id = await runInBackground(`sleep ${behind}`);
  const all = [willing, stubborn, behind];
  await vi.waitFor(() => expect(all.filter(isLeft)).toEqual(all));
  endForegroundCommands();
  await Promise.all(running);
  expect(all.filter(isLeft)).toEqual([behind]);
  await killBashShell(id);
});

test('a stop ends the commands that one chat waits for', async () => {
  const [own, other, behind] = [nextMark(), nextMark(), nextMark()];
  const ownRun = run(`sleep ${own}; touch went-on`, { chat_id: 1 });
  const otherRun = run(`sleep ${other}`, { chat_id: 2 });
  const { bash_id = '' } = await run(`sleep ${behind}`, { chat_id: 1, run_in_background: true });
  await vi.waitFor(() => expect([own, other, behind].filter(isLeft)).toHaveLength(3));
  stopForegroundCommands(1);
  expect(await ownRun).toMatchObject({ success: false, error: 'Command was stopped by the user' });
  expect([own, other, behind].filter(isLeft)).toEqual([other, behind]);
  stopForegroundCommands();
  await Promise.all([otherRun, killBashShell(bash_id)]);
});

test('a server that a command starts outlives it, until another account signs in', async () => {
  const [server, behind] = [nextMark(), nextMark()];
  startAccount('ada');
  const started = await run(`(yes; sleep ${server}) & sleep ${server} & echo started; exit 3`);
  expect(started).toMatchObject({ success: false, exit_code: 3, stdout: expect.stringMatching('started') });
  expect(started.duration).toBeLessThan(60_000);
  const bash_id = await runInBackground(`sleep ${behind}`);
  stopForegroundCommands();
  startAccount('ada');
  await vi.waitFor(() => expect([server, behind].filter(isLeft)).toHaveLength(2));
  startAccount('bob');
  await vi.waitFor(() => expect([server, behind].filter(isLeft)).toEqual([]));
  expect(getBashOutput({ bash_id })).toMatchObject({ status: 'killed' });
});

test('what a background shell has left running can still be ended', async () => {
  const server = nextMark();
  const id = await runInBackground(`sleep ${server} & echo started`);
  await vi.waitFor(() => expect(getBashOutput({ bash_id: id })).toMatchObject({ status: 'completed' }));
  expect(isLeft(server)).toBe(true);
  expect(await killBashShell(id)).toMatchObject({ message: `Process ${id} terminated` });
  expect(isLeft(server)).toBe(false);
  expect(await killBashShell(id)).toMatchObject({ message: `Process ${id} already completed` });
});

test('a background shell is read piece by piece', async () => {
  const steps = [
    'echo first',
    'echo other',
    "printf 'Go on? '",
    'touch asked',
    await_('answered'),
    'echo yes',
    'exit 4',
  ];
  const bash_id = await runInBackground(steps.join('; '));
  await fileAt('asked');
  expect(getBashOutput({ bash_id, filter_str: '^f' })).toMatchObject({
    stdout: 'first',
    stderr: '',
    status: 'running',
  });
  // What a filter left out is not lost, and a filter that cannot be read filters nothing.
  expect(getBashOutput({ bash_id, filter_str: '(' })).toMatchObject({ stdout: 'first\nother\nGo on? ' });
  writeFileSync(join(cwd, 'answered'), '');
  await vi.waitFor(() =>
    expect(getBashOutput({ bash_id, filter_str: 'no' })).toMatchObject({ status: 'failed', exit_code: 4 }),
  );
  expect(getBashOutput({ bash_id })).toMatchObject({ success: true, stdout: 'yes' });
  expect(getBashOutput({ bash_id })).toMatchObject({ success: true, stdout: '' });
});

test('a filter that would never end filters nothing', async () => {
  const line = `${'a'.repeat(40)}!`;
  const bash_id = await runInBackground(`echo ${line}; touch written`);
  await fileAt('written');
  expect(getBashOutput({ bash_id, filter_str: '(a+)+$' })).toMatchObject({ success: true, stdout: line });
});

test('a background shell keeps its latest 5000 lines', async () => {
  const steps = ['seq 1 6000', 'touch full', await_('read'), 'seq 6001 6003', 'touch more'];
  const bash_id = await runInBackground(steps.join('; '));
  await fileAt('full');
  const lines = getBashOutput({ bash_id }).stdout.split('\n');
  expect([lines.length, lines[0]]).toEqual([5000, '1001']);
  writeFileSync(join(cwd, 'read'), '');
  await fileAt('more');
  expect(getBashOutput({ bash_id }).stdout).toBe('6001\n6002\n6003');
});

test('of the shells that ended, the latest 30 are known', async () => {
  const answer = await executeBashCommand({ command: 'x', cwd: '/no/such/folder', run_in_background: true });
  const bash_id = answer.bash_id ?? '';
  const missing = { success: true, status: 'failed', stderr: 'Working folder not found: /no/such/folder' };
  await vi.waitFor(() => expect(getBashOutput({ bash_id })).toMatchObject(missing));
  for (let count = 0; count < 30; count++) await runInBackground('true');
  const forgotten = { success: false, status: 'failed', error: `Process with ID ${bash_id} not found` };
  await vi.waitFor(() => expect(getBashOutput({ bash_id })).toMatchObject(forgotten));
  const message = `Process ${bash_id} not found or already terminated`;
  expect(await killBashShell(bash_id)).toMatchObject({ success: true, message });
});

test('who uses a C shell, which takes no such arguments, gets another one for commands', async () => {
  writeFileSync(join(cwd, 'tcsh'), '');
  vi.stubEnv('SHELL', join(cwd, 'tcsh'));
  resetShellInfoCache();
  expect(await run('echo one')).toMatchObject({ success: true, stdout: 'one' });
});
