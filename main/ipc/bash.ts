import { app } from 'electron';
import { bashBridge } from '#contract/bridge/bash.ts';
import { getBashOutput, killBashShell } from '#main/modules/bash/background-shells.ts';
import { executeBashCommand } from '#main/modules/bash/execute-command.ts';
import { endForegroundCommands, stopForegroundCommands } from '#main/modules/bash/foreground-commands.ts';
import { stopAllCommands } from '#main/modules/bash/stop-all-commands.ts';
import { getEffectiveWorkingDirectory } from '#main/modules/bash/working-directory.ts';
import { keepAnswer } from '#main/modules/tool-calls/known-calls.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupBashIPC() {
  handle(bashBridge, {
    execute: (_caller, params) => {
      const cwd = getEffectiveWorkingDirectory(params.cwd);
      return keepAnswer(params.tool_call_id, executeBashCommand({ ...params, cwd }));
    },
    getOutput: (_caller, params) => getBashOutput(params),
    killShell: (_caller, { shell_id }) => killBashShell(shell_id),
    stopChat: (_caller, chatId) => {
      // Without a chat it would end the commands of all.
      mustBe('number', { chatId });
      stopForegroundCommands(chatId);
      return { success: true };
    },
    stopAll: () => {
      stopAllCommands();
      return { success: true };
    },
  });
  app.on('will-quit', endForegroundCommands);
}
