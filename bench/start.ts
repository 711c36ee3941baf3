import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { resolve } from 'node:path';
import { createInterface } from 'node:readline';
import { standIn } from '../scripts/electron-program.ts';
import { Application } from '../testing/application.ts';
import { type Measurement, ratio } from './measurement.ts';

/** Milliseconds from the start of the process until its first window has painted something. */
async function start(program: string): Promise<number> {
  const application = await Application.create();
  try {
    application.signIn();
    const begin = Date.now();
    const args = ['-r', resolve('bench/start/report-paint.cjs'), program];
    const { command, env } = standIn();
    const child = spawn(command, args, {
      env: { ...application.environment, ...env },
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    const ended = once(child, 'exit');
    try {
      for await (const line of createInterface({ input: child.stdout })) {
        const [, paintedAt] = line.match(/^painted at (.+)/) ?? [];
        if (paintedAt) return Number(paintedAt) - begin;
      }
      throw new Error(`${program} ended without a window`);
    } finally {
      child.kill();
      await ended;
    }
  } finally {
    await application.close();
  }
}

export const measurements: readonly Measurement[] = [
  {
    name: 'start until the first window is painted, against an empty page',
    goal: 1.25,
    unit: 'times',
    run: () =>
      ratio(
        () => start('.'),
        () => start('bench/start/empty.cjs'),
      ),
  },
];
