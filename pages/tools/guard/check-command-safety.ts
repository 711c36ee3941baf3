import type { TextKey } from '#pages/base/translate.ts';
import { t } from '#pages/base/translate.ts';
import { isWindows } from '#pages/core/platform.ts';
import { readDesktopConfig } from '../folder-of-call.ts';
import { permissionManager, type PermissionRequest } from '../permissions/permission-manager.ts';
import { shortName } from './checked-path.ts';
import type { CommandNotes, DangerousCommand } from './command-notes.ts';
import { makeFolderCheck } from './folder-question.ts';
import { readShell } from './read-shell.ts';
import { readWindowsText } from './read-windows-text.ts';
import { loadShellGrammar } from './shell-grammar.ts';

export interface CommandToCheck {
  readonly chatId: number;
  readonly toolCallId: string;
  readonly command: string;
  /** Where it will run. */
  readonly folder: string;
  /** The agent itself marks it as one that can do harm. */
  readonly needsApproval: boolean;
}

async function readCommand({ command, folder }: CommandToCheck): Promise<CommandNotes> {
  return isWindows() ? readWindowsText(command, folder) : readShell(await loadShellGrammar(), command, folder);
}

/** What the user allowed: for all chats, and for this one. */
async function allowedCommands(chatId: number): Promise<string[]> {
  const { commandAllowList = [], chatPermissions } = await readDesktopConfig();
  return [...commandAllowList, ...(chatPermissions?.[chatId]?.commands ?? [])].map((entry) => entry.trim());
}

/** A word covers the command of that name; a longer entry only what begins with all of it. */
const isCovered = (entries: readonly string[], { name, texts }: DangerousCommand): boolean =>
  entries.some((entry) =>
    /\s/.test(entry)
      ? texts.some((text) => text === entry || text.startsWith(`${entry} `))
      : entry.toLowerCase() === name.toLowerCase(),
  );

function describe(question: TextKey, dangers: readonly DangerousCommand[], command: string): string {
  const targets = dangers.filter((danger) => danger.question === question).flatMap((danger) => danger.targets);
  const names = [...new Set(targets.map(shortName))].join(', ') || t('specified_location');
  return t(question)
    .replaceAll('{{path}}', () => names)
    .replaceAll('{{command}}', () => command);
}

/** Of a long text the user sees a part at first, so the commands that matter are shown on their own. */
const isLong = (command: string) => command.length > 500 || command.split('\n').length > 8;

/** The question about the command itself, if there is one to ask. */
async function findQuestion(
  { chatId, command, needsApproval }: CommandToCheck,
  { isClear, dangers }: CommandNotes,
): Promise<Pick<PermissionRequest, 'content' | 'unauthCmds' | 'reasons'> | undefined> {
  const entries = await allowedCommands(chatId);
  const uncovered = dangers.filter((danger) => !isCovered(entries, danger));
  const [first] = uncovered;
  if (isClear && first) {
    const unauthCmds = [...new Set(uncovered.map(({ name }) => name))];
    const reasons = isLong(command) ? [...new Set(uncovered.map(({ source }) => source))] : undefined;
    return { content: describe(first.question, uncovered, command), unauthCmds, reasons };
  }
  // Nothing in the text could stand for the rest of it.
  const isDoubtful = !isClear || (needsApproval && dangers.length === 0);
  if (!isDoubtful || entries.includes(command.trim())) return undefined;
  return { content: describe('folder_bash_execute_modal_desc', [], command), unauthCmds: [command.trim()] };
}

/** Whether a command may run now. Asks for the folders that it names, then for what it does. */
export async function checkCommandSafety(toCheck: CommandToCheck): Promise<boolean> {
  const { chatId, toolCallId, command, folder } = toCheck;
  try {
    const notes = await readCommand(toCheck);
    const named = notes.paths.map(({ path, isProgram }) => ({ path, keepsLink: isProgram }));
    const call = { chatId, toolCallId, command };
    const mayTouch = makeFolderCheck(call, folder ? [{ path: folder }, ...named] : named);
    if (!(await mayTouch())) return false;

    const question = await findQuestion(toCheck, notes);
    if (!question) return true;
    const title = t('folder_bash_modal_title');
    return (await permissionManager.requestPermission({ ...question, ...call, title })) && (await mayTouch());
  } catch (error) {
    console.error(`[BashInterceptor] Chat ${chatId} - Error in checkCommandSafety:`, error);
    return false;
  }
}
