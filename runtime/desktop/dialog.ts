import { spawnSync } from 'node:child_process';
import type { Part } from '../part.ts';
import { findDesktopProgram } from './find-program.ts';
import { record } from './record.ts';
import { runProgram, type Outcome } from './run-program.ts';

/** An answer that was prepared for a dialog. A number is the button of a message box. */
export type DialogAnswer = number | string | readonly string[] | null;
/** For the next dialogs in turn: from whoever started the application, or from a test. */
export const dialogAnswers = JSON.parse(process.env['RUNTIME_ANSWERS'] || '[]') as DialogAnswer[];

type Ask = { readonly name: string; readonly options: object; readonly zenity: () => string[] };

/** The prepared answer; else what a person says to zenity; else, where nobody can be asked, a cancelled dialog. */
function prepare({ name, options, zenity }: Ask) {
  record(`dialog.${name}`, options);
  if (dialogAnswers.length) return { answer: dialogAnswers.shift()! };
  const program = findDesktopProgram('zenity');
  return program ? { program, args: zenity() } : { answer: null };
}

async function ask(question: Ask): Promise<DialogAnswer | Outcome> {
  const { answer, program, args } = prepare(question);
  return program ? runProgram(program, args) : answer!;
}

function askSync(question: Ask): DialogAnswer | Outcome {
  const { answer, program, args } = prepare(question);
  if (!program) return answer!;
  const { status, stdout } = spawnSync(program, args, { encoding: 'utf8' });
  return { code: status ?? 1, output: stdout.replace(/\n$/, '') };
}

/** Electron takes the parent window first, or leaves it out. */
function optionsOf<T>(args: readonly unknown[]) {
  return (args.length > 1 ? args[1] : args[0]) as T;
}

type FileOptions = Electron.OpenDialogOptions & Electron.SaveDialogOptions;

function fileQuestion(name: string, options: FileOptions, isSave: boolean): Ask {
  const { title, defaultPath, filters = [], properties = [] } = options;
  const zenity = () => [
    '--file-selection',
    ...(isSave ? ['--save'] : []),
    ...(title ? [`--title=${title}`] : []),
    ...(defaultPath ? [`--filename=${defaultPath}`] : []),
    ...(properties.includes('openDirectory') ? ['--directory'] : []),
    ...(properties.includes('multiSelections') ? ['--multiple', '--separator=\n'] : []),
    ...filters.map(
      (filter) => `--file-filter=${filter.name} | ${filter.extensions.map((one) => `*.${one}`).join(' ')}`,
    ),
  ];
  return { name, options, zenity };
}

function toPaths(answer: DialogAnswer | Outcome): string[] {
  if (answer === null || typeof answer === 'number') return [];
  if (typeof answer === 'string') return [answer];
  if ('code' in answer) return answer.code === 0 && answer.output ? answer.output.split('\n') : [];
  return [...answer];
}

function boxQuestion(name: string, options: Electron.MessageBoxOptions): Ask {
  const { type, title = '', message, detail = '', buttons = [] } = options;
  const kind = type === 'error' || type === 'warning' ? type : 'info';
  const text = [message, detail].filter(Boolean).join('\n\n');
  const own = buttons.map((label) => `--extra-button=${label.replace('&', '')}`);
  const buttonArgs = own.length ? ['--question', '--switch', ...own] : [`--${kind}`];
  return { name, options, zenity: () => [...buttonArgs, '--no-markup', `--title=${title}`, `--text=${text}`] };
}

function toButton(answer: DialogAnswer | Outcome, { buttons = [], cancelId = 0 }: Electron.MessageBoxOptions) {
  if (typeof answer === 'number') return answer;
  const label = typeof answer === 'string' ? answer : answer && 'output' in answer ? answer.output : '';
  const index = buttons.findIndex((one) => one === label || one.replace('&', '') === label);
  return index >= 0 ? index : cancelId;
}

export class Dialog implements Part<Electron.Dialog> {
  async showOpenDialog(...args: unknown[]) {
    const filePaths = toPaths(await ask(fileQuestion('showOpenDialog', optionsOf(args), false)));
    return { canceled: !filePaths.length, filePaths };
  }
  showOpenDialogSync(...args: unknown[]) {
    const filePaths = toPaths(askSync(fileQuestion('showOpenDialogSync', optionsOf(args), false)));
    return filePaths.length ? filePaths : undefined;
  }
  async showSaveDialog(...args: unknown[]) {
    const [filePath = ''] = toPaths(await ask(fileQuestion('showSaveDialog', optionsOf(args), true)));
    return { canceled: !filePath, filePath };
  }
  showSaveDialogSync(...args: unknown[]) {
    const [filePath = ''] = toPaths(askSync(fileQuestion('showSaveDialogSync', optionsOf(args), true)));
    return filePath;
  }
  async showMessageBox(...args: unknown[]) {
    const options = optionsOf<Electron.MessageBoxOptions>(args);
    const response = toButton(await ask(boxQuestion('showMessageBox', options)), options);
    return { response, checkboxChecked: options.checkboxChecked ?? false };
  }
  showMessageBoxSync(...args: unknown[]) {
    const options = optionsOf<Electron.MessageBoxOptions>(args);
    return toButton(askSync(boxQuestion('showMessageBoxSync', options)), options);
  }
  /** Has one button, so there is nothing to wait for where nobody sees it. */
  showErrorBox(title: string, content: string) {
    record('dialog.showErrorBox', title, content);
    const program = findDesktopProgram('zenity');
    if (program) spawnSync(program, ['--error', '--no-markup', `--title=${title}`, `--text=${content}`]);
    else console.error(`${title}\n${content}`);
  }
}
export const dialog = new Dialog();
