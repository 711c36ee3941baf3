import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable } from 'node:stream';
import { getCommandEnvironment } from './command-environment.ts';
import { getShellAndArgs, getShellInfo } from './shell-info.ts';

export interface ShellProcess extends ChildProcess {
  readonly stdout: Readable;
  readonly stderr: Readable;
}

/** Starts the user's shell on one command, at the head of a process group of its own. */
export function startShell(
  command: string,
  cwd: string,
  env: Readonly<Record<string, string>> | undefined,
): ShellProcess {
  const { isWindows, type } = getShellInfo();
  const [path, args] = getShellAndArgs(command);
  console.log(`[BashExecutor] Using shell: ${path} with args: ${args.slice(0, -1).join(' ')}`);
  const child = spawn(path, args, {
    cwd,
    env: getCommandEnvironment(env),
    // Nobody can answer a program that asks: it ends at once, and `rg` searches the folder, not its input.
    stdio: ['ignore', 'pipe', 'pipe'],
    windowsHide: true,
    // cmd takes its command as it stands; quotes that were escaped for other programs would break it.
    windowsVerbatimArguments: type === 'cmd',
    // On Windows a detached shell has no console, so each program that it starts would open a window with one.
    detached: !isWindows,
  }) as ShellProcess;
  // Decodes across blocks, so that no character is lost at their borders.
  child.stdout.setEncoding('utf8');
  child.stderr.setEncoding('utf8');
  return child;
}
