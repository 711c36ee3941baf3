import { executeBashCommand } from '#main/modules/bash/execute-command.ts';

const BUILD_TIMEOUT = 30 * 60 * 1000;

/** Builds in the user's own shell, which knows where the user's tools are. Answers what went wrong, if anything. */
export async function buildProject(folder: string, command: string, chatId?: number): Promise<string | undefined> {
  console.log(`[Deploy] Building project in ${folder} with command: ${command}`);
  const { success, stdout, stderr, exit_code, error } = await executeBashCommand({
    command,
    cwd: folder,
    timeout: BUILD_TIMEOUT,
    chat_id: chatId,
  });
  console.log(`[Deploy] Build stdout: ${stdout}`);
  console.log(`[Deploy] Build stderr: ${stderr}`);
  if (success) return undefined;
  if (error) return `Build process error: ${error}`;
  return `Build failed with exit code ${exit_code ?? null}. ${stderr || stdout}`;
}
