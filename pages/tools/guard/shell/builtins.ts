import { changeFolder, popFolder, pushFolder } from './change-folder.ts';
import { declare, forget, print, readLine, readLines, setArguments, shift, unset } from './change-variables.ts';
import { type Builtin, unchanged } from './run.ts';
import { readLater, runFile, runLater, runWords, startPowerShell, startShell } from './start-scripts.ts';
import { startParallel, startWithArguments } from './start-with-input.ts';

const succeed: Builtin = (_args, { state }) => ({ done: state });

/** With more than one word the shell complains, and stays. */
const exit: Builtin = (args, run) => (args.length > 1 ? unchanged(run) : {});
const leaveLoop: Builtin = (_args, run, shell) => (shell.leave('loop', run.state) ? {} : unchanged(run));
const leaveFunction: Builtin = (_args, run, shell) => (shell.leave('function', run.state) ? {} : unchanged(run));

/** A new name for a text; it is read as if it were used at once. */
const alias: Builtin = (args, run, shell) => {
  for (const word of args) if (word.includes('=')) shell.runText(word.slice(word.indexOf('=') + 1), run);
  return { done: run.state };
};

const SHELLS = 'sh bash zsh dash ksh mksh ash rbash rzsh rksh yash csh tcsh fish posh nu xonsh elvish'.split(' ');

/** Commands that the shell carries out itself, and programs that run what they are given as a text. */
export const BUILTINS: Readonly<Record<string, Builtin>> = {
  ...Object.fromEntries(SHELLS.map((name) => [name, startShell])),
  ':': succeed,
  '.': runFile,
  alias,
  at: readLater,
  batch: readLater,
  break: leaveLoop,
  cd: changeFolder,
  chdir: changeFolder,
  continue: leaveLoop,
  crontab: readLater,
  declare,
  eval: runWords,
  exit,
  export: declare,
  false: (_args, { state }) => ({ failed: state }),
  getopts: forget,
  local: declare,
  mapfile: readLines,
  parallel: startParallel,
  popd: popFolder,
  powershell: startPowerShell,
  printenv: ([name = ''], run, shell) => shell.runText(`echo "$${name}"`, run),
  printf: print,
  pushd: pushFolder,
  pwsh: startPowerShell,
  read: readLine,
  readarray: readLines,
  readonly: declare,
  return: leaveFunction,
  set: setArguments,
  shift,
  source: runFile,
  trap: runLater,
  true: succeed,
  typeset: declare,
  unset,
  xargs: startWithArguments,
};
