import { readArguments, readOptions } from './arguments.ts';
import type { Started } from './runners.ts';

/** Options by which programs are told a command, as a text for a shell. */
const COMMAND_OPTIONS: Readonly<Record<string, string>> = {
  'gnome-terminal': '-e --command',
  man: '-P -H --pager --html',
  ncat: '-c -e --sh-exec --exec --lua-exec',
  nc: '-c -e',
  npm: '-c --call --script-shell',
  rg: '--pre --hostname-bin',
  rsync: '-e --rsh --rsync-path',
  scp: '-S',
  sftp: '-S -D',
  sort: '--compress-program',
  split: '--filter',
  tar: '-I -F --use-compress-program --to-command --info-script --new-volume-script --rsh-command --rmt-command',
  tcpdump: '-z',
  wget: '--use-askpass',
  zip: '-TT --unzip-command',
};

/** Words that hold a command behind something else. */
const TOLD: Readonly<Record<string, RegExp>> = {
  ed: /^!(.*)/s,
  emacs: /\(shell-command\s+"((?:\\.|[^"\\])*)"/,
  expect: /(?:^|[;\n[])\s*(?:spawn|exec|system)\s+([^\n;\]]*)/,
  gdb: /^(?:!|shell\s)(.*)/s,
  less: /^\+!(.*)/s,
  lldb: /^(?:platform\s+)?shell\s+(.*)/s,
  mysql: /(?:^|[;\n])\s*(?:\\!|system\s)\s*([^;\n]*)/,
  osascript: /do shell script\s+"((?:\\.|[^"\\])*)"/,
  psql: /(?:^|\n)\s*\\(?:!|[og]\s*\|)\s*(.*)/,
  socat: /^(?:exec|system|shell):([^,]*)/i,
  sqlite3: /(?:^|\n)\s*\.(?:shell|system|sh)\s+(.*)/,
  ssh: /(?:^|\s)(?:-o\s*)?\w*command[= ]+(.*)/i,
  tar: /^--checkpoint-action=exec=(.*)/s,
  vim: /(?:^(?:\+|:)*(?:silent!?\s*)?(?:r\s*)?!|system\(\s*["'])([^"']*)/s,
};
const SAME: Readonly<Record<string, string>> = {
  bsdtar: 'tar',
  ex: 'vim',
  ftp: 'ed',
  gsort: 'sort',
  gtar: 'tar',
  mariadb: 'mysql',
  nvim: 'vim',
  scp: 'ssh',
  sftp: 'ssh',
  sqlite: 'sqlite3',
  tclsh: 'expect',
  vi: 'vim',
  view: 'vim',
  vimdiff: 'vim',
};

/** Settings of `git` whose value is run. */
const GIT_SETTING =
  /^(?:alias\.|.*(?:command|cmd|pager|editor|program|helper|textconv|external|askpass|fsmonitor|clean|smudge|driver|process|upload-?pack|receive-?pack)$|pager\.)/i;
const GIT_OPTIONS = readOptions('-x --exec --extcmd -O --open-files-in-pager --upload-pack --receive-pack -u');

function gitSetting(name: string, value: string): Started[] {
  if (!GIT_SETTING.test(name)) return [];
  const isAlias = /^alias\./i.test(name);
  // Other aliases are commands of git.
  if (isAlias && !value.startsWith('!')) return [{ words: ['git', ...value.split(/\s+/)] }];
  return [{ script: value.replace(/^!/, '') }];
}

function readGit(args: readonly string[]): Started[] {
  const started: Started[] = [];
  for (const [index, word] of args.entries()) {
    const next = args[index + 1] ?? '';
    const given = word === '-c' ? next : word.startsWith('-c') ? word.slice(2) : '';
    const [, name = '', value = ''] = /^([\w.-]+)=(.*)/s.exec(given) ?? [];
    started.push(...gitSetting(name, value));
    if (/^ext::/.test(word)) started.push({ script: word.slice(5).replaceAll('% ', '\\ ') });
    if (args.includes('config') && /^\w+\./.test(word)) started.push(...gitSetting(word, next));
    const isFilter = args.includes('filter-branch') && /^--[\w-]+-filter$/.test(word);
    if (isFilter) started.push({ script: next });
    if (word === 'foreach' || (word === 'run' && args.includes('bisect'))) {
      const rest = args.slice(index + 1).filter((part) => part !== '--recursive' && part !== '--quiet');
      started.push(rest.length === 1 ? { script: rest[0] } : { words: rest });
    }
  }
  const command = args.find((word) => /^[a-z]/.test(word)) ?? '';
  if (/^(?:rebase|difftool|grep|clone|fetch|push|pull|ls-remote|archive)$/.test(command)) {
    const isPush = command !== 'clone' && command !== 'fetch' && command !== 'ls-remote';
    for (const { option, value } of readArguments(args, GIT_OPTIONS)) {
      if (value && GIT_OPTIONS.has(option) && !(option === '-u' && isPush)) started.push({ script: value });
    }
  }
  return started;
}

/** What `find` and others run for each file, up to the sign that ends it. */
function readActions(args: readonly string[], action: RegExp, root = '.'): Started[] {
  return args.flatMap((word, index) => {
    if (!action.test(word)) return [];
    const rest = args.slice(index + 1);
    const end = rest.findIndex((part) => part === ';' || part === '+');
    const words = end < 0 ? rest : rest.slice(0, end);
    return [{ words: words.map((part) => part.replaceAll('{}', `${root}/*`)) }];
  });
}

function readTerminals(args: readonly string[]): Started[] {
  const start = args.findIndex((word) =>
    /^(?:new(?:-session|-window)?|neww|split-window|splitw|run(?:-shell)?|respawn-pane|popup|display-popup|if-shell|send(?:-keys)?)$/.test(
      word,
    ),
  );
  if (start < 0) return [];
  const words = readArguments(args.slice(start + 1), readOptions('-c -e -F -n -s -t -x -y -w -h -d=0'))
    .filter(({ option }) => !option)
    .map(({ value = '' }) => value)
    .filter((word) => !/^(?:Enter|C-m|Escape)$/.test(word));
  return words.length > 0 ? [{ script: words.join(' ') }] : [];
}

/** In a makefile the lines behind a tab are commands. */
const readRecipes = (texts: readonly string[]): Started[] =>
  texts.flatMap((text) =>
    [...text.matchAll(/^\t[@+-]*(.*)|\$\(shell\s+([^)]*)\)/gm)].map(([, script, inner]) => ({
      script: script ?? inner,
    })),
  );

/** The commands that a program runs because one of its arguments says so. */
export function findTold(program: string, args: readonly string[], input: readonly string[]): Started[] {
  if (program === 'make') return readRecipes([...args, ...input]);
  if (program === 'git') return readGit(args);
  if (program === 'find' || program === 'gfind')
    return readActions(
      args,
      /^-(?:exec|ok)(?:dir)?$/,
      args.find((word) => /^[^-(!]/.test(word)),
    );
  if (program === 'fd' || program === 'fdfind') return readActions(args, /^(?:-[xX]|--exec(?:-batch)?)$/);
  if (program === 'tmux') return readTerminals(args);
  const name = SAME[program] ?? program;
  const options = readOptions(COMMAND_OPTIONS[name]);
  const told = TOLD[name];
  return [
    ...readArguments(args, options)
      .filter(({ option, value }) => value && options.has(option))
      .map(({ value }) => ({ script: value })),
    ...[...args, ...input].flatMap((text) => {
      const script = told?.exec(text)?.[1];
      return script ? [{ script }] : [];
    }),
  ];
}

/** Variables whose value some program runs. */
export const COMMAND_VARIABLE =
  /^(?:\w*(?:PAGER|EDITOR|ASKPASS|BROWSER|VISUAL)|GIT_(?:SSH|SSH_COMMAND|PROXY_COMMAND|EXTERNAL_DIFF)|LESSOPEN|LESSCLOSE|PROMPT_COMMAND|RSYNC_RSH|TAR_OPTIONS|MAKEFLAGS|SUDO_EDITOR)$/;
