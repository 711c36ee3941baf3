import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { resolve } from 'node:path';
import { createInterface } from 'node:readline';
import { standIn } from '../scripts/electron-program.ts';
import { Application } from '../testing/application.ts';
import { type Measurement, ratio } from './measurement.ts';

/** Milliseconds from the start of the process until what a reporter waits for. */
async function start(program: string, reporter: 'report-paint' | 'report-letter'): Promise<number> {
  const application = await Application.create();
  try {
    application.signIn();
    const begin = Date.now();
    const args = ['-r', resolve(`bench/start/${reporter}.cjs`), program];
    const { command, env } = standIn();
    const child = spawn(command, args, {
      env: { ...application.environment, ...env },
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    const ended = once(child, 'exit');
    try {
      for await (const line of createInterface({ input: child.stdout })) {
        const [, reportedAt] = line.match(/^reported at (.+)/) ?? [];
        if (reportedAt) return Number(reportedAt) - begin;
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
        () => start('.', 'report-paint'),
        () => start('bench/start/empty.cjs', 'report-paint'),
      ),
  },
  {
    name: 'start until a typed letter shows, against a program with only a field',
    goal: 2.3,
    unit: 'times',
    run: () =>
      ratio(
        () => start('.', 'report-letter'),
        () => start('bench/start/field.cjs', 'report-letter'),
      ),
  },
];
