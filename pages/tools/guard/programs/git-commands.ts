import { readArguments, readOptions } from './arguments.ts';
import type { Started } from './runners.ts';

/** Settings whose value is run. */
const COMMAND_SETTING =
  /^pager\.|(?:command|cmd|pager|editor|program|helper|textconv|external|askpass|fsmonitor|clean|smudge|driver|process|upload-?pack|receive-?pack)$/i;
/** Options of single commands whose value is run. */
const COMMAND_OPTIONS: Readonly<Record<string, string>> = {
  archive: '--exec',
  clone: '-u --upload-pack',
  difftool: '-x --extcmd',
  fetch: '--upload-pack',
  grep: '-O --open-files-in-pager',
  'ls-remote': '--upload-pack --exec',
  push: '--receive-pack --exec',
  rebase: '-x --exec',
};

function readSetting(name: string, value: string): Started[] {
  if (/^alias\./i.test(name)) {
    // Without the sign it is another name for a command of git.
    return [value.startsWith('!') ? { script: value.slice(1) } : { words: ['git', ...value.split(/\s+/)] }];
  }
  return COMMAND_SETTING.test(name) ? [{ script: value.replace(/^!/, '') }] : [];
}

function readSettings(args: readonly string[], isConfig: boolean): Started[] {
  return args.flatMap((word, index) => {
    const next = args[index + 1] ?? '';
    const given = word === '-c' ? next : /^-c(.+)/s.exec(word)?.[1];
    const [, name = '', value = ''] = /^([\w.-]+)=(.*)/s.exec(given ?? '') ?? [];
    return name || !isConfig ? readSetting(name, value) : readSetting(word, next);
  });
}

/** What `git bisect run` and `git submodule foreach` start: a command, or one text for a shell. */
function readRest(args: readonly string[], behind: string): Started[] {
  const words = args.slice(args.indexOf(behind) + 1).filter((word) => !/^--(?:recursive|quiet)$/.test(word));
  return [words.length === 1 ? { script: words[0] } : { words }];
}

/** The commands that `git` runs because its arguments say so. */
export function readGit(args: readonly string[]): Started[] {
  const command = args.find((word) => /^[a-z][\w-]*$/.test(word)) ?? '';
  const options = readOptions(Object.hasOwn(COMMAND_OPTIONS, command) ? COMMAND_OPTIONS[command] : '');
  const found = [
    ...readSettings(args, command === 'config'),
    ...readArguments(args, options).flatMap(({ option, value }) =>
      options.has(option) && value ? [{ script: value }] : [],
    ),
    // An address that is a command, in which "% " is a blank.
    ...args
      .filter((word) => word.startsWith('ext::'))
      .map((word) => ({ script: word.slice(5).replaceAll('% ', '\\ ') })),
  ];
  if (args.includes('foreach')) found.push(...readRest(args, 'foreach'));
  if (command === 'bisect' && args.includes('run')) found.push(...readRest(args, 'run'));
  if (command === 'filter-branch') {
    found.push(
      ...args.flatMap((_word, index) =>
        /^--[\w-]+-filter$/.test(args[index - 1] ?? '') ? [{ script: args[index] }] : [],
      ),
    );
  }
  return found;
}
