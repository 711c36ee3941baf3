import { app } from 'electron';
import { bashBridge } from '#contract/bridge/bash.ts';
import { getBashOutput, killBashShell } from '#main/modules/bash/background-shells.ts';
import { endForegroundCommands, executeBashCommand } from '#main/modules/bash/execute-command.ts';
import { getEffectiveWorkingDirectory } from '#main/modules/bash/working-directory.ts';
import { handle } from './handle.ts';

export function setupBashIPC() {
  handle(bashBridge, {
    execute: (_caller, params) => executeBashCommand({ ...params, cwd: getEffectiveWorkingDirectory(params.cwd) }),
    getOutput: (_caller, params) => getBashOutput(params),
    killShell: (_caller, { shell_id }) => killBashShell(shell_id),
  });
  app.on('will-quit', endForegroundCommands);
}
