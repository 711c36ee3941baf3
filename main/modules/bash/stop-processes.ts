import { execFile, execFileSync, spawn } from 'node:child_process';
import { setTimeout as sleep } from 'node:timers/promises';
import { promisify } from 'node:util';
import { findMembers, LIST_PROCESSES } from './process-tree.ts';

const run = promisify(execFile);
const FORCE_KILL_DELAY = 5000;
const CHECK_INTERVAL = 50;
/** A process that even SIGKILL does not end at once hangs in the system itself. */
const LAST_WAIT = 500;
const LIST_OPTIONS = { encoding: 'utf8', maxBuffer: 64 * 1024 * 1024 } as const;

function send(signal: NodeJS.Signals, pids: Iterable<number>) {
  for (const pid of pids) {
    try {
      process.kill(pid, signal);
    } catch {
      // It ended in the meantime, or belongs to another user.
    }
  }
}

// An interactive bash ignores SIGTERM, and goes on with the next command of its line when only the current one ends.
function askToEnd(group: number, members: Iterable<number>) {
  for (const signal of ['SIGHUP', 'SIGTERM'] as const) send(signal, [-group, ...members]);
}

/** Whether a process exists, or, by the negative id of its first one, a group of them. */
export function isAlive(id: number): boolean {
  try {
    return process.kill(id, 0);
  } catch {
    return false;
  }
}

async function stopOnUnix(shell: number, delay: number) {
  const start = Date.now();
  let members = new Set<number>();
  const look = async (): Promise<boolean> => {
    try {
      const { stdout } = await run('ps', LIST_PROCESSES, LIST_OPTIONS);
      members = findMembers(stdout, shell, members);
      return members.size > 0;
    } catch {
      return isAlive(-shell);
    }
  };
  const endsWithin = async (time: number): Promise<boolean> => {
    while (await look()) {
      if (Date.now() - start > time) return false;
      await sleep(CHECK_INTERVAL);
    }
    return true;
  };
  await look();
  if (delay > 0) {
    askToEnd(shell, members);
    if (await endsWithin(delay)) return;
    console.warn('[BashExecutor] Forcing SIGKILL after SIGTERM timeout');
  }
  send('SIGKILL', [-shell, ...members]);
  await endsWithin(delay + LAST_WAIT);
}

const endTreeOnWindows = (pid: number) => ['/pid', String(pid), '/t', '/f'];

/** Ends a shell with everything it started. Resolves when nothing of it is left. */
export async function killProcessGracefully({ pid }: { readonly pid?: number }, delay = FORCE_KILL_DELAY) {
  if (pid === undefined) return;
  if (process.platform !== 'win32') return stopOnUnix(pid, delay);
  // Fails when the process has ended already.
  await run('taskkill', endTreeOnWindows(pid), { windowsHide: true }).catch(() => {});
}

/** The same for a process that is about to end itself and cannot wait. */
export function killOnQuit(pids: readonly number[]) {
  for (const pid of pids) {
    if (process.platform === 'win32') {
      spawn('taskkill', endTreeOnWindows(pid), { windowsHide: true, detached: true, stdio: 'ignore' }).unref();
      continue;
    }
    let members = new Set<number>();
    try {
      members = findMembers(execFileSync('ps', LIST_PROCESSES, LIST_OPTIONS), pid, members);
    } catch {
      // Without a list the group is what can be reached.
    }
    askToEnd(pid, members);
    const force = [
      '-c',
      `sleep ${FORCE_KILL_DELAY / 1000}; kill -s KILL -- "$@"`,
      'sh',
      `-${pid}`,
      ...[...members].map(String),
    ];
    spawn('/bin/sh', force, { detached: true, stdio: 'ignore' }).unref();
  }
}
