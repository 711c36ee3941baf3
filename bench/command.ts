import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { executeBashCommand } from '#main/modules/bash/execute-command.ts';
import { getShellAndArgs } from '#main/modules/bash/shell-info.ts';
import { type Measurement, ratio, timed } from './measurement.ts';
import { quietly, runProgram } from './tool-run.ts';

const command = 'sleep 1';

/** Both sides start without the profile of whoever measures: some take longer than the command. */
async function compareCommand(): Promise<number> {
  const home = process.env.HOME;
  process.env.HOME = mkdtempSync(join(tmpdir(), 'home-'));
  try {
    return await ratio(
      () => timed(() => quietly(() => executeBashCommand({ command, cwd: tmpdir() }))),
      () => timed(() => quietly(() => runProgram(...getShellAndArgs(command)))),
    );
  } finally {
    rmSync(process.env.HOME, { recursive: true });
    process.env.HOME = home;
  }
}

export const measurements: readonly Measurement[] = [
  {
    name: 'A command that runs for a second, against the same shell started directly',
    goal: 1.05,
    unit: 'times',
    run: compareCommand,
  },
];
