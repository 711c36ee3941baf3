import type { Rolldown } from 'vite';

type NameChunk = Extract<NonNullable<Rolldown.CodeSplittingGroup['name']>, (...given: never) => unknown>;

/**
 * Joins what the same pages need first, so that a page asks for a few files and not for hundreds of tiny ones, and for
 * nothing that it doesn't need. Each page is known by the modules that it begins with.
 */
export function firstChunks(pages: readonly (readonly string[])[]): Rolldown.CodeSplittingOptions {
  let usersOf: ReadonlyMap<string, readonly number[]> | undefined;
  const name: NameChunk = (id, graph) => {
    usersOf ??= findUsers(pages, (module) => graph.getModuleInfo(module)?.importedIds ?? []);
    const users = usersOf.get(id);
    return users && `first-${users.join('-')}`;
  };
  return { includeDependenciesRecursively: false, groups: [{ name }] };
}

/** The pages that need a module at their start, by their places in the list. */
function findUsers(pages: readonly (readonly string[])[], importsOf: (id: string) => readonly string[]) {
  const usersOf = new Map<string, number[]>();
  for (const [page, modules] of pages.entries()) {
    const open = [...modules];
    for (let id = open.pop(); id !== undefined; id = open.pop()) {
      const users = usersOf.get(id) ?? [];
      if (users.at(-1) === page) continue;
      usersOf.set(id, [...users, page]);
      open.push(...importsOf(id));
    }
  }
  return usersOf;
}
