import type { ShellProcess } from './start-shell.ts';
import { isAlive, killProcessGracefully } from './stop-processes.ts';

/** Groups of processes whose shell has ended, by its process id: servers, for the most part. */
const groups = new Set<number>();

/** Lets what a command left behind run on in the background. Nobody reads its output, which must flow all the same. */
export function keepLeftBehind({ pid = 0, stdout, stderr }: ShellProcess) {
  for (const stream of [stdout, stderr]) stream.removeAllListeners('data').resume();
  for (const group of groups) if (!isAlive(-group)) groups.delete(group);
  if (pid && isAlive(-pid)) groups.add(pid);
}

export async function stopLeftBehind() {
  // The system gives the id to another process only when the whole group has ended.
  const own = [...groups].filter((group) => !isAlive(group));
  groups.clear();
  await Promise.all(own.map((pid) => killProcessGracefully({ pid })));
}
