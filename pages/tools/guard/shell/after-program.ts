import { toPlace } from './change-folder.ts';
import { writeFile } from './files.ts';
import { type Run, type Shell, unchanged } from './run.ts';
import type { Outcome, ShellState } from './shell-state.ts';
import { FETCHED } from './text-values.ts';

/** Of `a/b/c` also `a/b` and `a`, which are made on the way. */
const withParents = (place: string): string[] =>
  [...place.matchAll(/\/(?=[^/]|$)/g)].map(({ index }) => place.slice(0, index)).concat(place);

/** Where programs leave the shell that make folders, or take them away. */
export function afterProgram(name: string, args: readonly string[], run: Run, { kindOf }: Shell): Outcome {
  const { state } = run;
  const words = args.filter((word) => !/^-./.test(word));
  const placesOf = (paths: readonly string[]) =>
    paths.flatMap((path) => state.folders.map((folder) => toPlace(folder, path)));
  const make = (folders: readonly string[]): ShellState => ({
    ...state,
    madeFolders: [...state.madeFolders, ...folders],
    lostFolders: state.lostFolders.filter((folder) => !folders.includes(folder)),
  });
  switch (name) {
    case 'echo':
      return { done: state };
    case 'mkdir': {
      const places = placesOf(words);
      const makesAll = args.some((word) => /^-\w*p|^--parents$/.test(word));
      const all = makesAll ? places.flatMap(withParents) : places;
      const isInTheWay = (kind?: string) => kind === 'file' || (kind === 'folder' && !makesAll);
      const isSure = !all.some((place) => isInTheWay(kindOf(place)));
      return { done: make(all), failed: isSure ? undefined : state };
    }
    case 'git': {
      const [command, address = '', folder = address.replace(/\/+$|\.git$/g, '').replace(/.*[/:]/, '')] = words;
      return { done: command === 'clone' ? make(placesOf([folder])) : state, failed: state };
    }
    case 'mv':
    case 'rm':
    case 'rmdir': {
      const lost = { ...state, lostFolders: [...state.lostFolders, ...placesOf(words)] };
      return { done: lost, failed: lost };
    }
    case 'curl':
    case 'wget': {
      // What was fetched is as unknown as what `curl … | sh` runs.
      const option = args.findIndex((word) => /^(?:-\w*[oO]|--output(?:-document)?)$/.test(word));
      const target = (option < 0 ? undefined : args[option + 1]) ?? '';
      const path = target && !/^\w+:\/\//.test(target) ? target : (words.at(-1) ?? '').replace(/.*\//, '');
      const fetched = writeFile(state, path, [FETCHED]);
      return { done: fetched, failed: fetched };
    }
    case 'tee': {
      const isAdded = args.some((word) => /^-\w*a|^--append$/.test(word));
      const written = words.reduce((next, path) => writeFile(next, path, run.input, isAdded), state);
      return { done: written, failed: written };
    }
    default:
      return unchanged(run);
  }
}
