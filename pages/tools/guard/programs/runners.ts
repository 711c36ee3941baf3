import { isOption, readOption, readOptions } from './arguments.ts';

/** A program that starts the command which stands among its arguments. */
interface Runner {
  /** Options that take a value. */
  readonly options?: string;
  /** Words before the command, such as a time limit. */
  readonly operands?: number;
  /** An option in their place says that they are left out. */
  readonly isOptional?: boolean;
  /** Options whose value is a text for a shell; with them, no command follows. */
  readonly scripts?: string;
  /** That text goes on to the end of the arguments. */
  readonly isSplit?: boolean;
  /** The words are texts for a shell: together, or each. */
  readonly texts?: 'joined' | 'each';
  /** No other process does it: where it changes the folder, it does so for what follows. */
  readonly isInShell?: boolean;
  /** The command follows only behind one of these words, `uv run`. */
  readonly behind?: readonly string[];
  /** It takes scripts in this language, too: `uv run x.py`. */
  readonly language?: 'python';
  /** With these options nothing is run. */
  readonly idle?: string;
}

const plain: Runner = {};
const inShell: Runner = { isInShell: true };
const packages: Runner = {
  behind: ['run', 'exec', 'x', 'dlx'],
  options:
    '-p --package -n --name -C --filter -F --with --python --project --directory --env-file -e --env -w --workspace --prefix',
  scripts: '-c --call --shell-mode',
};

export const RUNNERS: Readonly<Record<string, Runner>> = {
  // Parts of the shell itself.
  '-': inShell,
  builtin: inShell,
  compgen: { scripts: '-C', operands: 99 },
  command: { isInShell: true, idle: '-v -V' },
  exec: { options: '-a', isInShell: true },
  nocorrect: inShell,
  noglob: inShell,
  repeat: { operands: 1, isInShell: true },
  time: { options: '-f -o --format --output', isInShell: true },
  // From coreutils and util-linux.
  choom: { options: '-n -p --adjust --pid' },
  chroot: { options: '--userspec --groups', operands: 1 },
  chrt: { options: '-T -P -D', operands: 1 },
  coresched: { options: '-s -d -t' },
  env: { options: '-u -C --unset --chdir --argv0 -a', scripts: '-S --split-string', isSplit: true },
  flock: { options: '-w -E --timeout --wait --conflict-exit-code', operands: 1, scripts: '-c --command' },
  ionice: { options: '-c -n -p --class --classdata' },
  nice: { options: '-n --adjustment' },
  nohup: plain,
  nsenter: { options: '-t --target -S -G --setuid --setgid' },
  prlimit: { options: '-p --pid' },
  runcon: { options: '-u -r -t -l --user --role --type --range', operands: 1 },
  runuser: { options: '-u -g -G -s --user --group --shell', scripts: '-c --command --session-command' },
  script: {
    options: '-E -o -B -I -O -T -m --echo --log-io --log-in --log-out --log-timing',
    scripts: '-c --command',
    operands: 1,
  },
  setarch: { operands: 1, isOptional: true },
  setpriv: { options: '--reuid --regid --groups --inh-caps --ambient-caps --bounding-set --securebits --pdeathsig' },
  setsid: plain,
  stdbuf: { options: '-i -o -e --input --output --error' },
  taskset: { options: '-p --pid', operands: 1 },
  timeout: { options: '-k -s --kill-after --signal', operands: 1 },
  uclampset: { options: '-m -M -p' },
  unshare: { options: '-S -G -R -w --setuid --setgid --root --wd --propagation --map-user --map-group' },
  // As another user.
  doas: { options: '-C -u' },
  gsudo: { options: '-u -i' },
  pkexec: { options: '--user' },
  run0: { options: '-u -g -D --user --group --chdir --setenv' },
  sg: { operands: 1, scripts: '-c', texts: 'joined' },
  su: { options: '-g -G -s -w --group --shell', scripts: '-c --command --session-command', operands: 99 },
  sudo: { options: '-C -D -g -h -p -R -r -T -t -U -u --user --group --chdir --host --prompt --role --type' },
  // Watched or measured.
  '/usr/bin/time': { options: '-f -o' },
  catchsegv: plain,
  dtruss: { options: '-n -p -t -W' },
  gdb: { behind: ['--args', '-args'] },
  heaptrack: { options: '-o' },
  hyperfine: {
    options:
      '-w -r -m -M -p -c -n -L=2 -S --warmup --runs --min-runs --max-runs --name --export-json --export-markdown --export-csv',
    texts: 'each',
  },
  logsave: { options: '', operands: 1 },
  ltrace: { options: '-a -D -e -F -l -n -o -p -s -u -x' },
  perf: { behind: ['record', 'stat', 'trace'], options: '-e -F -o -g -p -r --output --event --call-graph' },
  rr: { behind: ['record'] },
  strace: { options: '-a -b -e -E -I -o -O -p -P -s -S -u -U -X --trace --output' },
  truss: { options: '-o -p -s -t' },
  uftrace: { behind: ['record', 'live'] },
  valgrind: { options: '-o' },
  // In other surroundings.
  arch: plain,
  busybox: plain,
  toybox: plain,
  bwrap: {
    options: '--bind=2 --ro-bind=2 --dev-bind=2 --chdir --proc --dev --tmpfs --setenv=2 --unsetenv --symlink=2',
  },
  caffeinate: { options: '-t -w' },
  chronic: plain,
  cmake: { behind: ['-E'] },
  'cross-env': plain,
  'cross-env-shell': { texts: 'joined' },
  cpulimit: { options: '-l -p -e --limit' },
  'dbus-run-session': plain,
  eatmydata: plain,
  faketime: { operands: 1 },
  ifne: plain,
  'ssh-agent': { options: '-a -E -O -P -t' },
  sshpass: { options: '-f -d -p -P' },
  'systemd-cat': { options: '-t -p --identifier --priority --stderr-priority --level-prefix' },
  direnv: { behind: ['exec'], operands: 1 },
  dotenv: { options: '-f -e -v -c -p' },
  dotenvx: { behind: ['run'], options: '-f -e --env-file' },
  fakeroot: { options: '-s -i' },
  firejail: plain,
  i386: plain,
  linux32: plain,
  linux64: plain,
  mise: { behind: ['exec', 'x'], options: '-c --command' },
  proot: { options: '-r -b -w -q' },
  proxychains: plain,
  proxychains4: plain,
  rlwrap: { options: '-f -H -b -C -D -s' },
  shx: plain,
  'systemd-inhibit': plain,
  'systemd-run': {
    options:
      '-p -u -E -M --unit --property --slice --description --uid --gid --working-directory --on-active --on-calendar --setenv',
  },
  torify: plain,
  torsocks: plain,
  unbuffer: plain,
  x86_64: plain,
  'xvfb-run': { options: '-n -s -e -f -p -w --server-args --server-num' },
  // By package managers.
  bundle: packages,
  conda: packages,
  hatch: packages,
  npm: { ...packages, behind: ['exec', 'x'] },
  npx: { ...packages, behind: undefined },
  bunx: { ...packages, behind: undefined },
  pdm: packages,
  pipenv: packages,
  pnpm: { ...packages, behind: ['exec', 'dlx'] },
  pnpx: { ...packages, behind: undefined },
  poetry: packages,
  rye: packages,
  uv: { ...packages, language: 'python' },
  uvx: { ...packages, behind: undefined },
  yarn: { ...packages, behind: ['exec', 'dlx'] },
  'nix-shell': { options: '-p -I -A', scripts: '--run --command', operands: 99 },
  // Again and again, or for each of many.
  chokidar: { scripts: '-c --command', operands: 99 },
  concurrently: { options: '-n -c -s -m --names --prefix-colors --success --prefix', texts: 'each' },
  entr: plain,
  nodemon: { options: '-e -w -i --ext --watch --ignore', scripts: '-x --exec', operands: 99 },
  watch: { options: '-n --interval', texts: 'joined' },
  watchexec: { options: '-e -w -i -f --exts --watch --ignore', texts: 'joined' },
  // In a window.
  'gnome-terminal': { behind: ['--'] },
  screen: { options: '-S -t -c -s -h -p -e' },
  xdotool: { behind: ['exec'] },
  xterm: { behind: ['-e'] },
};

/** What a program starts in its turn: a command, or a text for a shell. */
export interface Started {
  readonly words?: readonly string[];
  readonly script?: string;
  readonly isInShell?: boolean;
}

/** Where the command begins among the arguments of its runner, or the text that stands for it. */
function findCommand(args: readonly string[], runner: Runner): number | Started[] {
  const scripts = readOptions(runner.scripts);
  const idle = readOptions(runner.idle);
  const taking = new Map([...readOptions(runner.options), ...scripts]);
  let operands = runner.isOptional && args[0]?.startsWith('-') ? 0 : (runner.operands ?? 0);
  let at = 0;
  for (; at < args.length; at++) {
    const word = args[at] ?? '';
    if (word === '--') return at + 1 + operands;
    if (/^[-+]./.test(word)) {
      const { option, value, following } = readOption(word, taking);
      if (isOption(option, idle)) return [];
      if (isOption(option, scripts)) {
        const rest = args.slice(at + 1);
        return [
          {
            script: (value === undefined ? rest : [value, ...rest]).slice(0, runner.isSplit ? undefined : 1).join(' '),
          },
        ];
      }
      at += following;
    } else if (!/^\w+=/.test(word) && operands-- <= 0) break;
  }
  return at;
}

/** What a runner starts with these arguments; none for other programs. */
export function findStarted(program: string, args: readonly string[]): readonly Started[] | undefined {
  const runner = Object.hasOwn(RUNNERS, program) ? RUNNERS[program] : undefined;
  if (!runner) return undefined;
  const { behind, isInShell, texts, language } = runner;
  const start = behind ? args.findIndex((word) => behind.includes(word)) + 1 : 0;
  if (behind && start === 0) return undefined;
  const found = findCommand(args.slice(start), runner);
  if (typeof found !== 'number') return found;
  const words = args.slice(start + found);
  if (words.length === 0) return [];
  if (language && /^-$|\.py$/.test(words[0] ?? '')) return [{ words: [language, ...words] }];
  if (texts === 'each') return words.map((script) => ({ script }));
  return [texts === 'joined' ? { script: words.join(' ') } : { words, isInShell }];
}
