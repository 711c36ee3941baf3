import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { setInterval } from 'node:timers';

const MEGABYTE = 1024 * 1024;

/** Runs a tool of the shell without the lines that it writes to the console, which would cost time of their own. */
export async function quietly<Result>(work: () => Promise<Result>): Promise<Result> {
  const { log, warn } = console;
  console.log = console.warn = () => {};
  try {
    return await work();
  } finally {
    Object.assign(console, { log, warn });
  }
}

/** Runs the plain tool, whose output nobody reads. */
export async function runProgram(program: string, args: readonly string[]) {
  await once(spawn(program, args, { stdio: 'ignore' }), 'close');
}

/** How many megabytes this process grows by while the work is done. */
export async function measureGrowth(work: () => Promise<unknown>): Promise<number> {
  const before = process.memoryUsage.rss();
  let most = before;
  const look = () => (most = Math.max(most, process.memoryUsage.rss()));
  const timer = setInterval(look, 2);
  await work();
  look();
  clearInterval(timer);
  return (most - before) / MEGABYTE;
}
