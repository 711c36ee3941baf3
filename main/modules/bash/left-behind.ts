import type { ShellProcess } from './start-shell.ts';
import { isAlive, killProcessGracefully } from './stop-processes.ts';

/** Groups of processes whose shell has ended, by its process id: servers, for the most part. */
const groups = new Set<number>();

/** To be told when a shell has ended: what it started may run on. */
export function noteLeftBehind({ pid = 0 }: ShellProcess) {
  for (const group of groups) if (!isAlive(-group)) groups.delete(group);
  if (pid && isAlive(-pid)) groups.add(pid);
}

/** Lets what a command left behind run on in the background. Nobody reads its output, which must flow all the same. */
export function keepLeftBehind(shell: ShellProcess) {
  for (const stream of [shell.stdout, shell.stderr]) stream.removeAllListeners('data').resume();
  noteLeftBehind(shell);
}

/** Ends what this shell left behind, or what all did. Answers whether there was anything. */
export async function stopLeftBehind(shell?: ShellProcess): Promise<boolean> {
  const wanted = [...groups].filter((group) => !shell || group === shell.pid);
  for (const group of wanted) groups.delete(group);
  // The system gives the id to another process only when the whole group has ended.
  const own = wanted.filter((group) => isAlive(-group) && !isAlive(group));
  await Promise.all(own.map((pid) => killProcessGracefully({ pid })));
  return own.length > 0;
}
