import type { Rolldown } from 'vite';

type NameChunk = Extract<NonNullable<Rolldown.CodeSplittingGroup['name']>, (...given: never) => unknown>;
type Graph = Parameters<NameChunk>[1];

/** Our own pages, each by the modules that it begins with, and documents that share code with them but never run it all. */
interface Pages {
  readonly own: readonly (readonly string[])[];
  readonly others: readonly string[];
}

/**
 * Joins what the same pages need first, so that a page asks for a few files and not for hundreds of tiny ones, and for
 * nothing that it doesn't need.
 */
export function firstChunks({ own, others }: Pages): Rolldown.CodeSplittingOptions {
  let usersOf: ((id: string) => string | undefined) | undefined;
  const name: NameChunk = (id, graph) => {
    usersOf ??= findUsers({ own, others }, graph);
    return usersOf(id);
  };
  return { includeDependenciesRecursively: false, groups: [{ name }] };
}

function findUsers({ own, others }: Pages, graph: Graph) {
  const starts = [...own, ...others.map((document) => [document])].map((modules) => reach(modules, graph, false));
  // What other documents load later must not bring our pages' own beginnings along.
  const later = others.map((document) => reach([document], graph, true));
  const holders = (sets: readonly ReadonlySet<string>[], id: string) =>
    sets.flatMap((modules, page) => (modules.has(id) ? page : [])).join('-');
  return (id: string) => {
    const first = holders(starts, id);
    return first ? `first-${first}_${holders(later, id)}` : undefined;
  };
}

/** The modules to which others lead. */
function reach(from: readonly string[], graph: Graph, isLaterToo: boolean): ReadonlySet<string> {
  const found = new Set<string>();
  const open = [...from];
  for (let id = open.pop(); id !== undefined; id = open.pop()) {
    if (found.has(id)) continue;
    found.add(id);
    const { importedIds = [], dynamicallyImportedIds = [] } = graph.getModuleInfo(id) ?? {};
    open.push(...importedIds, ...(isLaterToo ? dynamicallyImportedIds : []));
  }
  return found;
}
