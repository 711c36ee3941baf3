import { readArguments, readOptions } from './arguments.ts';
import { readGit } from './git-commands.ts';
import type { Started } from './runners.ts';

/** How a program is told a command. */
interface Told {
  /** By the value of these options. */
  readonly options?: string;
  /** By words, or by lines on its input, that look like this. */
  readonly texts?: RegExp;
}

const ed: Told = { texts: /^!(.*)/gm };
const expect: Told = { texts: /(?:^|[;\n[])\s*(?:spawn|exec|system)\s+([^\n;\]]*)/g };
const mysql: Told = { texts: /(?:^|[;\n])\s*(?:\\!|system\s)\s*([^;\n]*)/g };
const sqlite: Told = { texts: /^\s*\.(?:shell|system|sh)\s+(.*)/gm };
const ssh: Told = { options: '-S', texts: /^\s*(?:-o\s*)?\w*command[= ]+(.*)/gi };
const sort: Told = { options: '--compress-program' };
const tar: Told = {
  options: '-I -F --use-compress-program --to-command --info-script --new-volume-script --rsh-command --rmt-command',
  texts: /^--checkpoint-action=exec=(.*)/gs,
};
const vim: Told = { texts: /(?:^[+:]*(?:silent!?\s*)?(?:r\s*)?!|system\(\s*["'])([^"']*)/gm };

const TOLD: Readonly<Record<string, Told>> = {
  bsdtar: tar,
  duckdb: sqlite,
  ed,
  emacs: { texts: /\(shell-command\s+"((?:\\.|[^"\\])*)"/g },
  ex: vim,
  expect,
  ftp: ed,
  gdb: { texts: /^\s*(?:!|shell\s)(.*)/gm },
  'gnome-terminal': { options: '-e --command' },
  gsort: sort,
  gtar: tar,
  less: { texts: /^\+!(.*)/gs },
  lldb: { texts: /^\s*(?:platform\s+)?shell\s+(.*)/gm },
  // In a makefile the lines behind a tab are commands, and what stands behind the ";" of a target.
  make: { options: '--eval', texts: /(?:^\t[@+-]*|^[^\s#=][^#=\n;]*:[^#=\n;]*;\s*[@+-]*|!=|\$[({]shell\s+)(.*)/gm },
  man: { options: '-P -H --pager --html' },
  mariadb: mysql,
  mysql,
  nc: { options: '-c -e' },
  ncat: { options: '-c -e --sh-exec --exec' },
  nvim: vim,
  psql: { texts: /^\s*\\(?:!|[og]\s*\|)\s*(.*)/gm },
  rg: { options: '--pre --hostname-bin' },
  rsync: { options: '-e --rsh --rsync-path' },
  scp: ssh,
  sftp: ssh,
  socat: { texts: /^(?:exec|system|shell):([^,]*)/gi },
  sort,
  split: { options: '--filter' },
  sqlite,
  sqlite3: sqlite,
  ssh: { texts: ssh.texts },
  tar,
  tclsh: expect,
  tcpdump: { options: '-z' },
  vi: vim,
  view: vim,
  vim,
  vimdiff: vim,
  wget: { options: '--use-askpass' },
  zip: { options: '-TT --unzip-command' },
};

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

const TERMINAL_COMMAND =
  /^(?:new\w*|new-(?:session|window)|split\w*|split-window|run(?:-shell)?|popup|display-popup|send(?:-keys)?)$/;

/** `tmux` joins the words behind its command into a text for a shell. */
function readTerminal(args: readonly string[]): Started[] {
  const start = args.findIndex((word) => TERMINAL_COMMAND.test(word)) + 1;
  const words = start > 0 ? readArguments(args.slice(start), readOptions('-c -e -F -n -s -t -x -y')) : [];
  const text = words.flatMap(({ option, value }) => (option || !value ? [] : [value])).join(' ');
  return text ? [{ script: text }] : [];
}

/** The commands that a program runs because its arguments, or the lines on its input, say so. */
export function findTold(program: string, args: readonly string[], input: readonly string[]): Started[] {
  switch (program) {
    case 'git':
      return readGit(args);
    case 'find':
    case 'gfind':
      return readActions(
        args,
        /^-(?:exec|ok)(?:dir)?$/,
        args.find((word) => /^[^-(!]/.test(word)),
      );
    case 'fd':
    case 'fdfind':
      return readActions(args, /^(?:-[xX]|--exec(?:-batch)?)$/);
    case 'tmux':
      return readTerminal(args);
    default: {
      const { options: list, texts } = (Object.hasOwn(TOLD, program) ? TOLD[program] : undefined) ?? {};
      const options = readOptions(list);
      const values = readArguments(args, options).flatMap(({ option, value }) =>
        options.has(option) && value ? [value] : [],
      );
      const found = texts
        ? [...args, ...input].flatMap((text) => [...text.matchAll(texts)].map(([, script]) => script))
        : [];
      return [...values, ...found].map((script) => ({ script }));
    }
  }
}

/** Variables whose value some program runs. */
export const COMMAND_VARIABLE =
  /^(?:\w*(?:PAGER|EDITOR|ASKPASS|BROWSER|VISUAL)|GIT_(?:SSH|SSH_COMMAND|PROXY_COMMAND|EXTERNAL_DIFF)|LESSOPEN|LESSCLOSE|PROMPT_COMMAND|RSYNC_RSH)$/;
