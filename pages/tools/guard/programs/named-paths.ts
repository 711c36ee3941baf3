import { UNKNOWN } from '../shell/text-values.ts';

/** Devices, and what the system says of itself: they hold nothing of the user's. */
const HARMLESS_FILE =
  /^\/(?:dev\/(?:null|zero|full|u?random|stdin|stdout|stderr|tty|fd\/\d+)|etc\/os-release|proc\/(?:cpuinfo|loadavg|meminfo|uptime|version))$/;
/** Folders that no program is installed under: behind a value that nobody knows, and that can be empty, they are meant. */
const FOLDER_OF_SYSTEM = /^\/(?:etc|root|home|Users|proc|private|Volumes)(?:\/|$)/;

const WAY_UP = /(?:^|[\\/])\.\.[\\/]/;

/** Up to the folder that the text still names, where the rest is left to the run. */
export function fixedPart(path: string): string {
  const start = path.indexOf(UNKNOWN);
  if (start < 0) return path;
  // Empty, a value joins what stands around it: "..$X/key" leads up.
  const joined = path.replaceAll(UNKNOWN, '');
  if (WAY_UP.test(joined) && !WAY_UP.test(path)) return joined;
  const rest = path.slice(start).replaceAll(UNKNOWN, '');
  if (start === 0 && FOLDER_OF_SYSTEM.test(rest)) return rest;
  // Behind a part that is not known, ".." leads nobody knows where.
  if (start > 0 && /(?:^|[\\/])\.\.(?:[\\/]|$)/.test(path.slice(start))) return path.replaceAll(UNKNOWN, '{}');
  return path.slice(0, path.slice(0, start).lastIndexOf('/') + 1);
}

/** More assignments than a line has that a person wrote. */
const MAX_ASSIGNMENTS = 200;

/** What stands behind each "=", up to the end of its line: a value can be a whole program. */
function assignedTexts(value: string): string[] {
  return value.split('\n').flatMap((line) => {
    const signs = [...line.matchAll(/=/g)];
    if (signs.length > MAX_ASSIGNMENTS) throw new RangeError('Too many assignments in one line');
    return signs.map(({ index }) => line.slice(index + 1));
  });
}

/** What stands behind an "@" or "<" that makes programs read a file: `name=@"file";type=…`. */
const FILE_SIGN = /^\w*[@<]+/;

/** The paths that a value can name: the whole, and what stands behind a "=". */
export function pathsInValue(value: string): string[] {
  // The server's paths, not this machine's.
  if (/^(?!file:)[a-z][\w+.-]+:\/\//i.test(value)) return [];
  return (
    [value, ...assignedTexts(value)]
      .map((text) => text.replace(FILE_SIGN, '').replace(/^["']([^"']*)["'].*/s, '$1'))
      .map((text) => text.replace(/^file:(?:\/\/[^/]*(?=\/))?/i, ''))
      // A list, such as that of folders to look in.
      .flatMap((path) => (/^[/~]/.test(path) ? path.split(/[:,;](?=[/~])/) : [path]))
      .map(fixedPart)
      .filter((path) => path && !HARMLESS_FILE.test(path))
  );
}

/** Where the system keeps its programs. */
const PROGRAM_FOLDER =
  /^(?:\/(?:bin|sbin|usr|opt|snap|nix|Applications|Library|System)|[a-z]:\/(?:Windows|Program Files[^/]*))\//i;

export const isSystemProgram = (path: string): boolean => PROGRAM_FOLDER.test(path) && !/\/\.\.(?:\/|$)/.test(path);
