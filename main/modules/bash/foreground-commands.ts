import type { BashExecuteParams, BashExecuteResult } from '#contract/bridge/bash.ts';
import { OutputExcerpt } from './command-output.ts';
import { keepLeftBehind } from './left-behind.ts';
import { explainStartFailure } from './start-failure.ts';
import { type ShellProcess, startShell } from './start-shell.ts';
import { killOnQuit, killProcessGracefully } from './stop-processes.ts';

/** How long a shell that has ended is waited for: what it left behind may write for ever. */
const LAST_OUTPUT_TIME = 1000;

interface ForegroundCommand {
  readonly child: ShellProcess;
  readonly chatId?: number;
  readonly stop: () => void;
}
const commands = new Set<ForegroundCommand>();

/** How a command ended; nobody stopped it when there is no reason. */
interface End {
  readonly code?: number | null;
  readonly signal?: NodeJS.Signals | null;
  readonly reason?: string;
  /** How long the command may take to end once it is told to. */
  readonly grace?: number;
}

function whenEnded(child: ShellProcess, cwd: string): Promise<End> {
  return new Promise((resolve) => {
    // The streams can still hold output when the shell has ended.
    child.once('close', (code, signal) => resolve({ code, signal }));
    child.once('exit', (code, signal) => setTimeout(resolve, LAST_OUTPUT_TIME, { code, signal }));
    child.on('error', (error) => resolve({ reason: explainStartFailure(error, cwd), grace: 0 }));
  });
}

/** Runs a command that someone waits for. */
export async function runInForeground(
  { command, env, chat_id: chatId }: BashExecuteParams,
  cwd: string,
  timeout: number,
): Promise<Partial<BashExecuteResult>> {
  const child = startShell(command, cwd, env);
  const stopped = Promise.withResolvers<End>();
  const stop = (reason: string) => stopped.resolve({ reason });
  const running = { child, chatId, stop: () => stop('Command was stopped by the user') };
  commands.add(running);
  const endTime = () => {
    console.log('[BashExecutor] Command timeout, killing process...');
    stop(`Command timed out after ${timeout}ms`);
  };
  const timer = timeout > 0 ? setTimeout(endTime, timeout) : undefined;
  const stdout = new OutputExcerpt();
  const stderr = new OutputExcerpt();
  child.stdout.on('data', (block: string) => stdout.add(block));
  child.stderr.on('data', (block: string) => stderr.add(block));

  const { code, signal, reason, grace } = await Promise.race([whenEnded(child, cwd), stopped.promise]);
  clearTimeout(timer);
  if (reason) await killProcessGracefully(child, grace);
  else keepLeftBehind(child);
  commands.delete(running);
  const error = reason ?? (signal && `Command was ended by ${signal}`);
  return {
    success: code === 0,
    stdout: stdout.toString(),
    stderr: stderr.toString(),
    ...(code && { exit_code: code }),
    ...(error && { error }),
  };
}

/** Ends the commands of one chat, or all, with everything that they started. */
export function stopForegroundCommands(chatId?: number) {
  for (const command of commands) if (chatId === undefined || command.chatId === chatId) command.stop();
}

/** The same when the application quits; background shells go on without it. */
export function endForegroundCommands() {
  killOnQuit([...commands].flatMap(({ child }) => child.pid ?? []));
}
