/** What has to be known of a program to tell the paths among its arguments from texts that look like paths. */
export interface Manual {
  /** Options whose value is text: a separator, a pattern, a message. */
  readonly texts?: string;
  /** Options whose value names a file, where it matters that the next word is taken. */
  readonly files?: string;
  /** How many of the other words are text at first. */
  readonly operands?: number;
  /** With one of these options there is no text among the other words. */
  readonly patterns?: string;
}

const allText: Manual = { operands: Infinity };
const grep: Manual = {
  texts:
    '-e -A -B -C -m -d -D --regexp --include --exclude --exclude-dir --max-count --context --label --color --colour',
  files: '-f --file --exclude-from',
  operands: 1,
  patterns: '-e -f --regexp --file',
};
const jq: Manual = {
  texts: '--arg=2 --argjson=2 --indent -o -p -I',
  files: '-f --from-file --slurpfile=2 --rawfile=2 -L',
  operands: 1,
  patterns: '-f --from-file',
};
const message: Manual = {
  texts: '-m --message -t --title -b --body -n --notes --subject --description',
  operands: Infinity,
  files: '-F --body-file --notes-file --input',
};

/** Of other programs every word can be a path. */
const MANUALS: Readonly<Record<string, Manual>> = {
  grep,
  egrep: grep,
  fgrep: grep,
  ggrep: grep,
  zgrep: grep,
  ack: { texts: '-A -B -C -m', operands: 1 },
  ag: { texts: '-A -B -C -G -m --ignore --ignore-dir', operands: 1 },
  fd: { texts: '-e -t -E -d -c -S -o --extension --type --exclude --max-depth --min-depth', operands: 1 },
  fdfind: { texts: '-e -t -E -d -c -S -o --extension --type --exclude --max-depth --min-depth', operands: 1 },
  rg: {
    texts:
      '-e -A -B -C -m -g -t -T -j -r -M -E -d --regexp --glob --iglob --type --type-not --type-add --replace --sort --sortr --max-depth --max-count --context --after-context --before-context --color --encoding',
    files: '-f --file --ignore-file',
    operands: 1,
    patterns: '-e -f --regexp --file --files --type-list',
  },
  jq,
  yq: jq,

  column: { texts: '-s -o -t -N -c --separator --output-separator' },
  cut: { texts: '-d -f -c -b --delimiter --fields --output-delimiter' },
  join: { texts: '-t -e -o' },
  paste: { texts: '-d --delimiters' },
  sort: { texts: '-t -k --field-separator --key' },
  stat: { texts: '-c -f --format --printf' },
  tr: allText,

  basename: allText,
  date: { texts: '-d -v --date', files: '-r -f --reference --file', operands: Infinity },
  df: allText,
  dirname: allText,
  echo: allText,
  expr: allText,
  gh: message,
  glab: message,
  kill: allText,
  man: allText,
  pgrep: allText,
  pkill: allText,
  printf: allText,
  say: allText,
  seq: allText,
  sleep: allText,
  type: allText,
  whereis: allText,
  which: allText,

  curl: {
    texts:
      '-H -X -A -e -u -x -d -F --header --request --user-agent --referer --user --data --data-ascii --data-binary --data-raw --data-urlencode --form --form-string --json --url-query --proxy',
  },
  wget: { texts: '-U -A -R --header --user-agent --post-data --accept --reject' },
  openssl: { texts: '-subj -addext' },

  // PowerShell's own, behind brackets: `(Get-Content a.html) -replace '//old.example/a', 'b'`.
  '-replace': allText,
};

const git: Manual = { texts: '-m -S -G --message --grep --author --format --pretty --date --trailer' };
const gitGrep: Manual = { ...grep, operands: 2 };

/** What stands for other programs. Addresses on a server and messages are text wherever they are given. */
const UNKNOWN_PROGRAM: Manual = {
  texts:
    '--base --base-href --base-path --base-url --baseURL --baseurl --xpath --public-path --public-url --route --message --title --body --include --exclude --exclude-dir --pattern --regex --grep --testPathPattern --testPathPatterns --testNamePattern -Pattern -Filter -Message',
  files: '-o --out --output --outdir --out-dir --outfile --output-dir --dest --destination',
};

export function findManual(program: string, args: readonly string[], isWindows = false): Manual {
  // There it puts out a file.
  if (isWindows && program === 'type') return UNKNOWN_PROGRAM;
  if (/^(?:gh|glab)$/.test(program) && !/^(?:api|search)$/.test(args[0] ?? '')) return { ...message, operands: 0 };
  if (program === 'git') return args.find((word) => /^[a-z]/.test(word)) === 'grep' ? gitGrep : git;
  return (Object.hasOwn(MANUALS, program) ? MANUALS[program] : undefined) ?? UNKNOWN_PROGRAM;
}

/** Programs that can make a file or folder where there is none. */
const CREATOR =
  /^(?:cp|curl|dd|git|install|ln|md|mkdir|mkfifo|mktemp|mv|new-item|patch|rsync|scp|tar|tee|touch|truncate|unzip|wget|zip)$/i;
const OUTPUT_OPTION =
  /^(?:-[oO]|--(?:out(?:put)?(?:-?(?:dir|file|document))?|dest(?:ination)?|save|log-?file|prefix|target-dir(?:ectory)?))$/;

/** Whether a path that is not there yet can be one that the program will make. */
export const mayCreate = (program: string, option: string): boolean =>
  CREATOR.test(program) || OUTPUT_OPTION.test(option);
