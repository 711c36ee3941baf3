import { tmpdir } from 'node:os';
import { executeBashCommand } from '#main/modules/bash/execute-command.ts';
import { getShellAndArgs } from '#main/modules/bash/shell-info.ts';
import { type Measurement, ratio, timed } from './measurement.ts';
import { quietly, runProgram } from './tool-run.ts';

const command = 'sleep 1';

export const measurements: readonly Measurement[] = [
  {
    name: 'A command that runs for a second, against the same shell started directly',
    goal: 1.05,
    unit: 'times',
    run: () =>
      ratio(
        () => timed(() => quietly(() => executeBashCommand({ command, cwd: tmpdir() }))),
        () => timed(() => quietly(() => runProgram(...getShellAndArgs(command)))),
      ),
  },
];
