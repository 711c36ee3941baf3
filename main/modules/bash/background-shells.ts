import { randomUUID } from 'node:crypto';
import { Script } from 'node:vm';
import type { BashExecuteParams, BashOutputParams, BashOutputResult, KillShellResult } from '#contract/bridge/bash.ts';
import { MAX_TOKENS, truncateTextByTokens } from '#main/utils/token.ts';
import { OutputLines } from './command-output.ts';
import { noteLeftBehind, stopLeftBehind } from './left-behind.ts';
import { explainStartFailure } from './start-failure.ts';
import { type ShellProcess, startShell } from './start-shell.ts';
import { killProcessGracefully } from './stop-processes.ts';

interface ManagedProcess {
  readonly id: string;
  readonly command: string;
  readonly description?: string;
  readonly child: ShellProcess;
  readonly cwd: string;
  readonly startTime: number;
  readonly stdout: OutputLines;
  readonly stderr: OutputLines;
  status: BashOutputResult['status'];
  endTime?: number;
  exitCode?: number;
}

const MAX_COMPLETED_PROCESSES = 30;
const MAX_OUTPUT_AGE = 60 * 60 * 1000;

const backgroundProcesses = new Map<string, ManagedProcess>();

/** Forgets all but the latest shells that have ended, and the output of those that ended long ago. */
function cleanupOldProcesses() {
  const ended = [...backgroundProcesses.values()]
    .filter(({ status }) => status !== 'running')
    .toSorted((one, other) => (other.endTime ?? 0) - (one.endTime ?? 0));
  for (const { id } of ended.slice(MAX_COMPLETED_PROCESSES)) backgroundProcesses.delete(id);
  for (const { endTime = 0, stdout, stderr } of ended.slice(0, MAX_COMPLETED_PROCESSES)) {
    if (Date.now() - endTime <= MAX_OUTPUT_AGE) continue;
    stdout.release();
    stderr.release();
  }
}

function noteEnd(shell: ManagedProcess, code: number | null) {
  if (shell.status === 'running') {
    shell.status = code === 0 ? 'completed' : 'failed';
    noteLeftBehind(shell.child);
  }
  shell.endTime = Date.now();
  if (code) shell.exitCode = code;
  const time = shell.endTime - shell.startTime;
  console.log(`[BashExecutor] Background process ${shell.id} exited with code ${code} after ${time}ms`);
  cleanupOldProcesses();
}

/** Answers the id under which the shell's output can be read. */
export function startBackgroundShell({ command, description, env }: BashExecuteParams, cwd: string): string {
  const child = startShell(command, cwd, env);
  const shell: ManagedProcess = {
    id: `bash_${randomUUID()}`,
    command,
    description,
    child,
    cwd,
    startTime: Date.now(),
    stdout: new OutputLines('stdout'),
    stderr: new OutputLines('stderr'),
    status: 'running',
  };
  backgroundProcesses.set(shell.id, shell);
  child.stdout.on('data', (block: string) => shell.stdout.add(block));
  child.stderr.on('data', (block: string) => shell.stderr.add(block));
  child.once('exit', (code) => noteEnd(shell, code));
  child.on('error', (error) => {
    console.error(`[BashExecutor] Background process ${shell.id}:`, error);
    if (child.pid !== undefined) return;
    shell.stderr.add(`${explainStartFailure(error, cwd)}\n`);
    noteEnd(shell, null);
  });
  child.unref();
  return shell.id;
}

function compileFilter(text: string | undefined): RegExp | undefined {
  if (!text) return undefined;
  try {
    return new RegExp(text);
  } catch {
    return undefined;
  }
}

/** Some patterns never come to an end on some lines. */
const FILTER_TIME = 1000;

/** The lines of a shell that the agent has not read yet, or those of them that a pattern matches. */
function readNewLines({ stdout, stderr }: ManagedProcess, filter: RegExp | undefined) {
  const read = (by?: RegExp) => ({ stdout: stdout.readNew(by), stderr: stderr.readNew(by) });
  if (!filter) return read();
  let lines: ReturnType<typeof read> | undefined;
  try {
    new Script('read()').runInNewContext({ read: () => (lines = read(filter)) }, { timeout: FILTER_TIME });
  } catch (error) {
    console.warn('[BashExecutor] The filter was given up:', error);
  }
  return lines ?? read();
}

const within = (lines: readonly string[]) => truncateTextByTokens(lines.join('\n'), MAX_TOKENS);

export function getBashOutput({ bash_id, filter_str }: BashOutputParams): BashOutputResult {
  const startTime = Date.now();
  console.log(`[BashExecutor] Getting output for: ${bash_id}`);
  const shell = backgroundProcesses.get(bash_id);
  if (!shell) {
    const error = `Process with ID ${bash_id} not found`;
    return { success: false, error, stdout: '', stderr: '', status: 'failed', duration: Date.now() - startTime };
  }
  const { stdout, stderr } = readNewLines(shell, compileFilter(filter_str));
  const counts = `Filtered stdout: ${stdout.length} lines, filtered stderr: ${stderr.length} lines`;
  console.log(`[BashExecutor] Get output: ${counts}`);
  return {
    success: true,
    stdout: within(stdout),
    stderr: within(stderr),
    status: shell.status,
    ...(shell.exitCode !== undefined && { exit_code: shell.exitCode }),
    duration: Date.now() - startTime,
  };
}

async function stop(shell: ManagedProcess) {
  shell.status = 'killed';
  shell.endTime = Date.now();
  await killProcessGracefully(shell.child);
}

export async function killBashShell(id: string): Promise<KillShellResult> {
  const startTime = Date.now();
  const answer = (message: string, error?: string): KillShellResult => ({
    success: error === undefined,
    message,
    ...(error !== undefined && { error }),
    duration: Date.now() - startTime,
  });
  console.log(`[BashExecutor] Killing shell: ${id}`);
  const shell = backgroundProcesses.get(id);
  if (!shell) return answer(`Process ${id} not found or already terminated`);
  try {
    if (shell.status === 'running') await stop(shell);
    else if (!(await stopLeftBehind(shell.child))) return answer(`Process ${id} already ${shell.status}`);
    return answer(`Process ${id} terminated`);
  } catch (error) {
    return answer('Failed to kill process', error instanceof Error ? error.message : String(error));
  }
}

export async function stopBackgroundShells() {
  await Promise.all([...backgroundProcesses.values()].filter(({ status }) => status === 'running').map(stop));
}
