import type { Deed } from './programs/deeds.ts';
import { fixedPart, pathsInValue } from './programs/named-paths.ts';
import { LOST_PLACE } from './shell/text-values.ts';

export interface NamedPath {
  /** Seen from the folder in which it is used. */
  readonly path: string;
  /** The command that names it, as it is written. */
  readonly source: string;
  /** The link of a program's own name counts, not what it leads to. */
  readonly isProgram?: boolean;
  /** It can be made there, if it does not exist. */
  readonly mayCreate?: boolean;
  /** It may be no path at all, and is one only where it names something. */
  readonly isText?: boolean;
}

export interface NotedDeed extends Deed {
  readonly source: string;
  /** The command itself, and those that start it; without those that mean something else each time. */
  readonly texts: readonly string[];
}

/** A path as seen from a folder. A drive letter counts only where the folder has one too. */
export function fromFolder(folder: string, path: string): string {
  const isWhole = /^[/~]/.test(path) || (/^[a-z]:/i.test(path) && /^[a-z]:/i.test(folder));
  return isWhole || !folder ? path : `${folder}/${path}`;
}

/** Of several uses of a path the one counts that needs the least of it to be there. */
const weightOf = ({ mayCreate, isText }: NamedPath) => (mayCreate ? 2 : isText ? 0 : 1);

/** What a command text would touch and do: all that the user may want to be asked about. */
export class CommandNotes {
  readonly #paths = new Map<string, NamedPath>();
  readonly #deeds = new Map<string, NotedDeed>();
  /** The single commands that do not tell what would happen. If there is one, the user has to judge the whole text. */
  readonly doubts = new Set<string>();
  /** Files that it runs and whose text it doesn't bring. */
  readonly scripts = new Set<string>();

  get paths(): readonly NamedPath[] {
    return [...this.#paths.values()];
  }

  get deeds(): readonly NotedDeed[] {
    return [...this.#deeds.values()];
  }

  /** A value that names paths in some way: behind a "=", in a list, as an address. */
  addValue(named: NamedPath, folders: readonly string[]): void {
    if (named.path.includes(`${LOST_PLACE}/`)) this.doubts.add(named.source);
    for (const path of pathsInValue(named.path)) this.addPath({ ...named, path }, folders);
  }

  addPath(named: NamedPath, folders: readonly string[]): void {
    for (const folder of folders) {
      // Behind an unknown folder there is nothing that could be compared.
      const path = fixedPart(fromFolder(folder, named.path));
      const known = this.#paths.get(path);
      if (path && (!known || weightOf(named) > weightOf(known))) this.#paths.set(path, { ...named, path });
    }
  }

  addScript(path: string, folders: readonly string[]): void {
    for (const folder of folders) this.scripts.add(fromFolder(folder, path));
  }

  addDeed(deed: NotedDeed, folders: readonly string[]): void {
    const paths = deed.targets.flatMap(pathsInValue);
    const targets = folders.flatMap((folder) => paths.map((path) => fromFolder(folder, path)));
    for (const path of targets) this.addPath({ path, source: deed.source, mayCreate: true }, ['']);
    this.#deeds.set(JSON.stringify([deed.name, deed.source, targets]), { ...deed, targets });
  }
}
